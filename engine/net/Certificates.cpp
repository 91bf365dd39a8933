/*
 * Holds one PEM text for the process; a request copies it as it starts.
 */
#include "engine/net/Certificates.h"

#include "engine/core/Static.h"

namespace engine {

static Static<std::string> authorities;

void Certificates::SetAuthorities(std::string pem) { *authorities = std::move(pem); }
std::string Certificates::Authorities() { return *authorities; }

}  // namespace engine
