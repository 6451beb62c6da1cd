namespace Pavuro.Engine;

sealed class ShaderProgram;
