/*
 * Exposes a position as three floats that are read and set separately.
 */
namespace Pavuro.Model;

public interface IPosition
{
    float PosX { get; set; }
    float PosY { get; set; }
    float PosZ { get; set; }
}
