namespace Pavuro.Foundation;

/// <summary>Layouts of touch controls.</summary>
public enum ControlType
{
    None,
    Avatar,
    BasicVehicle,
    Jetpack,
}
