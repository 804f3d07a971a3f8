#pragma once

#include "engine/base/geometry.h"
#include "engine/base/object.h"

#include <array>
#include <GLES2/gl2.h>
#include <map>
#include <string>

namespace engine {

// A shader program. It keeps its sources and its uniforms, so it can be rebuilt after the GL context was lost.
class Program : public Object {
public:
    // The attributes are a_position, a_color and a_texCoord, with the indices 0, 1 and 2. Each source gets a prefix:
    // default float precision and the built-in uniforms of shader_names.h. Returns null if a source fails to build. A
    // node that is given a null program keeps its standard one.
    static Program* create(const std::string& vertex, const std::string& fragment);
    static Program* standard(const std::string& key); // null for an unknown key
    // Registers one of the game's own programs under a key. It's never removed.
    static void addStandard(const std::string& key, Program* program);
    ~Program() override;

    void setUniform(const std::string& name, float value);
    void setUniform(const std::string& name, float x, float y);
    void setUniform(const std::string& name, float x, float y, float z, float w);
    void setUniform(const std::string& name, int value);
    void setSampler(const std::string& name, int unit);

    // For custom draw code: makes this the current program, with matrices that include the visited node's transform.
    void use();

    // Returns the same program, except that it discards pixels whose alpha isn't above the threshold.
    Program* withAlphaAbove(float threshold);

    GLuint handle() const { return m_handle; }
    bool rebuild();
    static void rebuildAll(); // called after the GL context was lost

private:
    Program();
    enum class Kind { Float, Vec2, Vec4, Int };
    struct Uniform {
        GLint location = -1;
        Kind kind = Kind::Float;
        std::array<float, 4> values {};
    };
    void set(const std::string& name, Kind kind, const std::array<float, 4>& values);
    void send(const Uniform& uniform);

    std::string m_vertex, m_fragment;
    std::map<std::string, Uniform> m_uniforms;
    Ref<Program> m_alphaTested;
    GLuint m_handle = 0;
    GLint m_projection = -1, m_modelView = -1, m_product = -1;
    std::array<float, 16> m_sentProjection {}, m_sentModelView {};
};

}
