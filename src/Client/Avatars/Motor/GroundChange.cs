/*
 * Tells how a ground check changed the grounded state.
 */
namespace Pavuro.Client.Avatars;

public enum GroundChange
{
    /// <summary>
    /// Also reported while the body stays airborne.
    /// </summary>
    UnChanged,
    FromGroundedToAir,
    FromAirToGrounded,
}
