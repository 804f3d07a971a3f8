// A host without a game: only a Java runtime and an empty GL context. Comparing it with the real one shows what the
// game itself costs.

#include "host/java_runtime.h"
#include "host/surface/surface.h"

#include <GLES2/gl2.h>

int main()
{
    host::JavaRuntime java(std::map<std::string, std::string> { { "java.class.path", CLASSES } });
    auto surface = host::Surface::open({ .offscreen = true });
    if (!surface)
        return 1;
    glClear(GL_COLOR_BUFFER_BIT);
    surface->present();
}
