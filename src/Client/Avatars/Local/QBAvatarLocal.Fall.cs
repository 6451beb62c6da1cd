using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatars;

/// <summary>Falling off the world.</summary>
public sealed partial class QBAvatarLocal
{
    /// <summary>Distance in meters below the world at which a fall is deadly.</summary>
    const float MaxFallBelow = 200;

    bool IsBelowWorld => WorldPosition.Y < QBGameControllerBase.WOCM.WorldBounds.Min.Y - MaxFallBelow;

    /// <summary>Whether the avatar has fallen below everything that it could land on.</summary>
    bool HasFallen()
    {
        if (!IsBelowWorld)
            return false;
        MeasureWorld();
        return IsBelowWorld;
    }

    /// <summary>
    /// Updates the bounds, because builders add and move objects all the time. Ignores objects that can fall too, such as vehicles.
    /// </summary>
    static void MeasureWorld()
    {
        foreach (var thing in QBGameControllerBase.WOCM.WorldObjects.Values)
            if (thing is QBCubeModelTerrain or QBCubeModelInstance { IsByItself: true })
                QBGameControllerBase.WOCM.UpdateWorldBounds(((QBCubeModelBase)thing).GetWorldBounds());
    }
}
