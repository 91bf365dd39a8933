#include "engine/sdk/Desktop.h"

#include <gio/gio.h>

#include "engine/host/Device.h"

namespace engine::sdk {

void Desktop::Notify(const std::string& title, const std::string& text) {
  // Kept open: it still sends when this has returned.
  static GDBusConnection* const bus = g_bus_get_sync(G_BUS_TYPE_SESSION, nullptr, nullptr);
  if (!bus) return;
  g_dbus_connection_set_exit_on_close(bus, false);
  // The answer, the notification's number, is nobody's business.
  g_dbus_connection_call(bus, "org.freedesktop.Notifications", "/org/freedesktop/Notifications",
                         "org.freedesktop.Notifications", "Notify",
                         g_variant_new("(susssasa{sv}i)", Device::Profile().applicationName.c_str(), 0u, "",
                                       title.c_str(), text.c_str(), nullptr, nullptr, -1),
                         nullptr, G_DBUS_CALL_FLAGS_NONE, -1, nullptr, nullptr, nullptr);
}

}  // namespace engine::sdk
