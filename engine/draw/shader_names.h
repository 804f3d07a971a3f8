#pragma once

namespace engine {

// The uniforms that every shader source may use without declaring them. If a source spells one differently, add a
// #define here.
inline constexpr const char kVertexPrefix[] = R"(
precision highp float;
uniform mat4 CC_PMatrix;
uniform mat4 CC_MVMatrix;
uniform mat4 CC_MVPMatrix;
uniform sampler2D CC_Texture0;
)";
// Medium precision is too coarse for positions on a sheet 2048 pixels wide, so it's used only on devices without high
// precision in fragment shaders. On these devices, fragment shaders can't use the matrices, since a uniform must have
// the same precision in both shaders.
inline constexpr const char kFragmentPrefix[] = R"(
#ifdef GL_FRAGMENT_PRECISION_HIGH
precision highp float;
uniform mat4 CC_PMatrix;
uniform mat4 CC_MVMatrix;
uniform mat4 CC_MVPMatrix;
#else
precision mediump float;
#endif
uniform sampler2D CC_Texture0;
)";

inline constexpr const char kStandardVertexShader[] = R"(
attribute vec4 a_position;
attribute vec4 a_color;
attribute vec2 a_texCoord;
varying vec4 v_fragmentColor;
varying vec2 v_texCoord;
void main()
{
    gl_Position = CC_MVPMatrix * a_position;
    v_fragmentColor = a_color;
    v_texCoord = a_texCoord;
}
)";

// Keys of the standard programs.
inline constexpr const char kShaderPositionTextureColor[] = "ShaderPositionTextureColor"; // texture * vertex colour
inline constexpr const char kShaderPositionTextureUColor[] = "ShaderPositionTexture_uColor"; // texture * u_color
inline constexpr const char kShaderPositionTextureGray[] = "ShaderPositionTextureGray";
// These programs take the alpha from a second texture.
inline constexpr const char kShaderPositionTextureColorAlphaAtlas[] = "ShaderPositionTextureColorAlphaAtlas";
inline constexpr const char kShaderPositionTextureGrayAlphaAtlas[] = "ShaderPositionTextureGrayAlphaAtlas";

}
