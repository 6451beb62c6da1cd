/*
 * Exposes a scale as three floats, so each axis can differ.
 */
namespace Pavuro.Model;

public interface IScale
{
    float ScaleX { get; set; }
    float ScaleY { get; set; }
    float ScaleZ { get; set; }
}
