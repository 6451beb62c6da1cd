/*
 * Classifies a Uniform by the type of value the program takes.
 */
namespace Pavuro.Engine;

enum UniformKind
{
    Float,
    Vector2,
    Vector3,
    Vector4,
    Int,
    Matrix,
    Texture,
}
