using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatar;

/// <summary>How the avatar falls off the world.</summary>
public sealed partial class QBAvatarLocal
{
    /// <summary>Metres below the world. From there nobody comes back.</summary>
    const float MaxFallBelow = 200;

    bool IsBelowWorld => WorldPosition.Y < QBGameControllerBase.WOCM.WorldBounds.Min.Y - MaxFallBelow;

    /// <summary>Below all that there is to stand on, a fall has no end.</summary>
    bool HasFallen()
    {
        if (!IsBelowWorld)
            return false;
        MeasureWorld();
        return IsBelowWorld;
    }

    /// <summary>Builders add and move things all the time. What falls as well, such as a vehicle, is nothing to stand on.</summary>
    static void MeasureWorld()
    {
        foreach (var thing in QBGameControllerBase.WOCM.WorldObjects.Values)
            if (thing is QBCubeModelTerrain or QBCubeModelInstance { IsByItself: true })
                QBGameControllerBase.WOCM.UpdateWorldBounds(((QBCubeModelBase)thing).GetWorldBounds());
    }
}
