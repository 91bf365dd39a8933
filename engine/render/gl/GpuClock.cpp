/*
 * Times work on the card with a ring of queries, each read once its answer is there, so that
 * nothing waits; each Begin needs its End.
 */
#include "engine/render/gl/GpuClock.h"

namespace engine {

void GpuClock::Begin() {
  if (!epoxy_is_desktop_gl() && !epoxy_has_gl_extension("GL_EXT_disjoint_timer_query")) return;
  if (std::exchange(generation_, Gpu::Generation()) != Gpu::Generation()) {
    glGenQueries(most, queries_);
    begun_ = answered_ = 0;
  }
  TakeAnswers();
  // With all four still unanswered this round goes untimed, as reusing one would lose its answer.
  isTiming_ = begun_ - answered_ < most;
  if (isTiming_) glBeginQuery(GL_TIME_ELAPSED, queries_[begun_ % most]);
}
void GpuClock::End() {
  if (!std::exchange(isTiming_, false)) return;
  glEndQuery(GL_TIME_ELAPSED);
  ++begun_;
}

void GpuClock::TakeAnswers() {
  for (; answered_ < begun_; ++answered_) {
    const GLuint query = queries_[answered_ % most];
    GLuint value = 0;
    glGetQueryObjectuiv(query, GL_QUERY_RESULT_AVAILABLE, &value);
    if (!value) return;
    glGetQueryObjectuiv(query, GL_QUERY_RESULT, &value);  // nanoseconds
    milliseconds_ = float(value) / 1e6f;
  }
}

}  // namespace engine
