/*
 * Exposes a rotation as four floats, set separately, so changing several passes through
 * intermediate values.
 */
namespace Pavuro.Model;

public interface IRotation
{
    float RotX { get; set; }
    float RotY { get; set; }
    float RotZ { get; set; }
    float RotW { get; set; }
}
