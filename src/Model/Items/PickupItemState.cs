namespace Pavuro.Model;

/// <summary>Whether a pickup is available.</summary>
public enum PickupItemState
{
    Listening = 0,
    Pickup = 1,
    /// <summary>Taken, and waiting to respawn.</summary>
    Counting = 2,
}
