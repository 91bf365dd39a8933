// The band: one note or one beat each. Notes are named as in "F#4", lengths are seconds, force is 0..1.
#pragma once
#include "synth.h"

double Pitch(std::string_view note);  // Hz

Mono Kick(double force);
Mono Snare(double force);
Mono Clap(double force);
Mono Rim(double force);
Mono Hat(bool open, double force);
Mono Shaker(double force);
Mono Tom(double pitch, double force);
Mono Crash(double force);

Mono Bass(double pitch, double length, double force);
Mono Keys(double pitch, double length, double force);  // electric piano
Mono Mallet(double pitch, double force);               // wood with a little metal: the voice of the interface
Mono Bell(double pitch, double length, double force);
Mono Chop(double pitch, double length, double force);  // muted guitar
Mono Brass(double pitch, double length, double force);
Mono Lead(double pitch, double length, double force, double from);  // glides in from another pitch
Mono Pluck(double pitch, double force);
Mono Strings(double pitch, double length, double force, double detune);
Mono Riff(double pitch, double length, double force);  // driven power chord
