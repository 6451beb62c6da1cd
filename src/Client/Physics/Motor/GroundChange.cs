/*
 * Names a passage between ground and air, or none: the default value is UnChanged.
 */
namespace Pavuro.Client.Physics;

public enum GroundChange
{
    UnChanged,
    FromGroundedToAir,
    FromAirToGrounded,
}
