using Pavuro.Client.World;

namespace Pavuro.Client.Vehicles;

/// <summary>What the player steers: the avatar, or the vehicle that it sits in. So far it only hears of seats; steering is being built here.</summary>
public sealed class QBLocalObjectController(QBWorldObjectClientManagerNetwork worldObjects)
{
    public QBWorldObjectClientManagerNetwork WorldObjects { get; } = worldObjects;

    /// <summary>Somebody has sat down.</summary>
    public void OnAttachWorldObjectToSeat(int instigatorActorNr, int seatOwnerId, int woId, byte seatId)
    {
    }

    /// <summary>The answer to the player's wish to sit down.</summary>
    public void HandleAttachWorldObjectToSeat(bool success)
    {
        if (!success)
            Log.Error("trying to leave attachState, but no attach state created");
    }

    /// <summary>The answer to the player's wish to get out.</summary>
    public void HandleDetachWorldObjectFromVehicle(bool success)
    {
        if (!success)
            Log.Error("HandleDetachWorldObjectFromVehicle failed");
    }
}
