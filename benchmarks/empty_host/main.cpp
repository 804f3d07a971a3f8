// A host without a game: it only starts a Java runtime and opens an empty GL context. The benchmarks compare the game
// with this program, to show what the game itself costs.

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
