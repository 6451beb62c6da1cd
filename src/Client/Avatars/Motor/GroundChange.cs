namespace Pavuro.Client.Avatar;

public enum GroundChange
{
    UnChanged,
    FromGroundedToAir,
    FromAirToGrounded,
}
