/*
 * Builds GL programs from source strings and sends them uniforms when a value has changed. The
 * setters go through set(), which stores the value and passes it to send(). rebuild() replays the
 * stored values into a new GL program, and use() makes a similar comparison for the matrices.
 * Living programs are listed so that rebuildAll() can reach them, while the standard ones are
 * built on first request and shared by key. Uniforms go to GL's current program, so gl::useProgram
 * has to come before them.
 */
#include "engine/draw/program.h"

#include "engine/base/log.h"
#include "engine/draw/draw_state.h"
#include "engine/draw/shader_names.h"

#include <algorithm>

namespace engine {

namespace {
// Doesn't own the programs. Both containers are allocated and never freed, so a program destroyed
// while the process exits can still remove itself.
auto& livingPrograms = *new std::vector<Program*>;
auto& standards = *new std::map<std::string, Ref<Program>>;

struct StandardSource {
    const char* key;
    const char* fragment;
};
// Each source gets the varyings below put in front. The gray ones don't read v_fragmentColor, so
// the vertex colour has no effect on them. The alpha atlas ones take alpha from the red channel of
// a second texture and multiply the colour by it.
constexpr StandardSource kStandardSources[] = {
    { kShaderPositionTextureColor,
        "void main() { gl_FragColor = v_fragmentColor * texture2D(CC_Texture0, v_texCoord); }" },
    { kShaderPositionTextureUColor,
        "uniform vec4 u_color;"
        "void main() { gl_FragColor = u_color * texture2D(CC_Texture0, v_texCoord); }" },
    { kShaderPositionTextureGray,
        "void main()"
        "{"
        "    vec4 c = texture2D(CC_Texture0, v_texCoord);"
        "    gl_FragColor = vec4(vec3(dot(c.rgb, vec3(0.299, 0.587, 0.114))), c.a);"
        "}" },
    { kShaderPositionTextureColorAlphaAtlas,
        "uniform sampler2D CC_Texture1;"
        "void main()"
        "{"
        "    float alpha = texture2D(CC_Texture1, v_texCoord).r;"
        "    gl_FragColor = v_fragmentColor * vec4(texture2D(CC_Texture0, v_texCoord).rgb * alpha, alpha);"
        "}" },
    { kShaderPositionTextureGrayAlphaAtlas,
        "uniform sampler2D CC_Texture1;"
        "void main()"
        "{"
        "    float alpha = texture2D(CC_Texture1, v_texCoord).r;"
        "    vec3 c = texture2D(CC_Texture0, v_texCoord).rgb * alpha;"
        "    gl_FragColor = vec4(vec3(dot(c, vec3(0.299, 0.587, 0.114))), alpha);"
        "}" },
};
constexpr char kStandardVaryings[] = "varying vec4 v_fragmentColor; varying vec2 v_texCoord;";

// Appended to the source of a shader. This `main` calls the shader's own one, which was renamed to `shade`, and then
// discards pixels whose alpha isn't above the threshold.
constexpr char kAlphaTest[] = R"(
#undef main
uniform float CC_AlphaAbove;
void main()
{
    shade();
    if (gl_FragColor.a <= CC_AlphaAbove)
        discard;
}
)";

GLuint compile(GLenum kind, const std::string& source)
{
    const char* parts[] = { kind == GL_VERTEX_SHADER ? kVertexPrefix : kFragmentPrefix, source.c_str() };
    GLuint shader = glCreateShader(kind);
    glShaderSource(shader, 2, parts, nullptr);
    glCompileShader(shader);
    GLint good = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
    if (good)
        return shader;
    char text[2000] {};
    glGetShaderInfoLog(shader, sizeof text, nullptr, text);
    logError("A shader doesn't compile: %s\n%s", text, source);
    glDeleteShader(shader);
    return 0;
}
}

Program::Program()
{
    livingPrograms.push_back(this);
}

Program::~Program()
{
    std::erase(livingPrograms, this);
    if (m_handle) {
        // Switching away first draws the quads that still wait for this program.
        gl::useProgram(0);
        glDeleteProgram(m_handle);
    }
}

Program* Program::create(const std::string& vertex, const std::string& fragment)
{
    auto* program = new Program;
    // Handed to the autorelease pool before the build, so a program that fails needs no delete
    // here.
    program->autorelease();
    program->m_vertex = vertex;
    program->m_fragment = fragment;
    return program->rebuild() ? program : nullptr;
}

Program* Program::standard(const std::string& key)
{
    if (auto known = standards.find(key); known != standards.end())
        return known->second;
    for (auto& source : kStandardSources)
        if (key == source.key) {
            auto* program = create(kStandardVertexShader, std::string(kStandardVaryings) + source.fragment);
            // GL starts uniforms at 0, which would multiply the texture to nothing.
            if (program && key == kShaderPositionTextureUColor)
                program->setUniform("u_color", 1, 1, 1, 1);
            // Stores null too if the build failed, so later calls return null without compiling
            // again.
            addStandard(key, program);
            return program;
        }
    flaw("Shader program %s is unknown", key);
    return nullptr;
}

void Program::addStandard(const std::string& key, Program* program)
{
    standards[key] = program;
}

bool Program::rebuild()
{
    if (m_handle) {
        gl::useProgram(0);
        glDeleteProgram(std::exchange(m_handle, 0));
    }
    GLuint vertex = compile(GL_VERTEX_SHADER, m_vertex), fragment = compile(GL_FRAGMENT_SHADER, m_fragment);
    if (vertex && fragment) {
        m_handle = glCreateProgram();
        glAttachShader(m_handle, vertex);
        glAttachShader(m_handle, fragment);
        // Attribute locations take effect at the next link, so they must be bound before it.
        glBindAttribLocation(m_handle, 0, "a_position");
        glBindAttribLocation(m_handle, 1, "a_color");
        glBindAttribLocation(m_handle, 2, "a_texCoord");
        glLinkProgram(m_handle);
    }
    // Attached shaders live on until their program is deleted. GL ignores a 0 here, which
    // compile() returns on failure.
    glDeleteShader(vertex);
    glDeleteShader(fragment);
    GLint good = 0;
    if (m_handle)
        glGetProgramiv(m_handle, GL_LINK_STATUS, &good);
    if (!good) {
        if (m_handle) {
            char text[2000] {};
            glGetProgramInfoLog(m_handle, sizeof text, nullptr, text);
            logError("A shader program doesn't link: %s", text);
            glDeleteProgram(std::exchange(m_handle, 0));
        }
        return false;
    }

    m_projection = glGetUniformLocation(m_handle, "CC_PMatrix");
    m_modelView = glGetUniformLocation(m_handle, "CC_MVMatrix");
    m_product = glGetUniformLocation(m_handle, "CC_MVPMatrix");
    // A newly linked program has all-zero matrices. Matching that here makes use() send the next
    // ones.
    m_sentProjection = m_sentModelView = {};
    gl::useProgram(m_handle);
    glUniform1i(glGetUniformLocation(m_handle, "CC_Texture0"), 0);
    glUniform1i(glGetUniformLocation(m_handle, "CC_Texture1"), 1);
    // Locations can differ after each link, and the new program doesn't have the old one's values.
    for (auto& [name, uniform] : m_uniforms) {
        uniform.location = glGetUniformLocation(m_handle, name.c_str());
        send(uniform);
    }
    return true;
}

void Program::rebuildAll()
{
    // All handles are cleared before the first rebuild. Otherwise, if one program got the new
    // handle 3 while another still held a stale 3, the second would delete the first one's
    // program.
    for (auto* program : livingPrograms)
        program->m_handle = 0; // the program was lost with the context, and GL may reuse its handle
    for (auto* program : livingPrograms)
        program->rebuild();
}

void Program::use()
{
    gl::useProgram(m_handle);
    auto& projection = gl::projection();
    auto& t = gl::transform();
    // Matrices are stored by columns, so the offset tx, ty is among the last four numbers.
    auto modelView =
        gl::multiply(Director::get().getModelView(), { t.a, t.b, 0, 0, t.c, t.d, 0, 0, 0, 0, 1, 0, t.tx, t.ty, 0, 1 });
    // Uniforms belong to a program, so each one compares with what it last sent itself.
    if (projection == m_sentProjection && modelView == m_sentModelView)
        return;
    m_sentProjection = projection;
    m_sentModelView = modelView;
    glUniformMatrix4fv(m_projection, 1, GL_FALSE, projection.data());
    glUniformMatrix4fv(m_modelView, 1, GL_FALSE, modelView.data());
    glUniformMatrix4fv(m_product, 1, GL_FALSE, gl::multiply(projection, modelView).data());
}

Program* Program::withAlphaAbove(float threshold)
{
    // Built on demand and shared by all thresholds. If it doesn't build, the plain program is
    // returned, without the alpha test.
    if (!m_alphaTested)
        m_alphaTested = create(m_vertex, "#define main shade\n" + m_fragment + kAlphaTest);
    if (!m_alphaTested)
        return this;
    // Values may have changed since the last call. set() skips those that haven't.
    for (auto& [name, uniform] : m_uniforms)
        m_alphaTested->set(name, uniform.kind, uniform.values);
    m_alphaTested->setUniform("CC_AlphaAbove", threshold);
    return m_alphaTested;
}

void Program::setUniform(const std::string& name, float value)
{
    set(name, Kind::Float, { value });
}

void Program::setUniform(const std::string& name, float x, float y)
{
    set(name, Kind::Vec2, { x, y });
}

void Program::setUniform(const std::string& name, float x, float y, float z, float w)
{
    set(name, Kind::Vec4, { x, y, z, w });
}

// Stored as a float, which is exact for whole numbers up to 16777216.
void Program::setUniform(const std::string& name, int value)
{
    set(name, Kind::Int, { float(value) });
}

void Program::setSampler(const std::string& name, int unit)
{
    setUniform(name, unit);
}

void Program::set(const std::string& name, Kind kind, const std::array<float, 4>& values)
{
    auto [entry, isNew] = m_uniforms.try_emplace(name);
    auto& uniform = entry->second;
    if (!isNew && uniform.kind == kind && uniform.values == values)
        return;
    if (isNew)
        uniform.location = glGetUniformLocation(m_handle, name.c_str());
    uniform.kind = kind;
    uniform.values = values;
    gl::useProgram(m_handle); // also draws the waiting quads, which need the old value
    send(uniform);
}

// Expects this program to be current. GL ignores location -1, so a name that the shader doesn't
// use has no effect.
void Program::send(const Uniform& uniform)
{
    auto& v = uniform.values;
    switch (uniform.kind) {
    case Kind::Float: glUniform1f(uniform.location, v[0]); break;
    case Kind::Vec2: glUniform2f(uniform.location, v[0], v[1]); break;
    case Kind::Vec4: glUniform4f(uniform.location, v[0], v[1], v[2], v[3]); break;
    case Kind::Int: glUniform1i(uniform.location, int(v[0])); break;
    }
}

}
