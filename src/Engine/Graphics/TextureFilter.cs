/*
 * Sampling choices: nearest texel, blend within one mipmap level, or across two.
 */
namespace Pavuro.Engine;

public enum TextureFilter
{
    Point,
    Bilinear,
    Trilinear,
}
