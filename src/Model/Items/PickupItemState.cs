namespace Pavuro.Model;

/// <summary>Whether a pickup is there to be taken.</summary>
public enum PickupItemState
{
    Listening = 0,
    Pickup = 1,
    /// <summary>Taken, and on its way back.</summary>
    Counting = 2,
}
