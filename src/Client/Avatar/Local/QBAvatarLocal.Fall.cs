using Pavuro.Client.Cameras;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatar;

/// <summary>How the avatar falls off the world.</summary>
public sealed partial class QBAvatarLocal
{
    /// <summary>Metres below the world. From there nobody comes back.</summary>
    const float MaxFallBelow = 200;

    /// <summary>In metres a second. Who is slower jumps, or glides where he likes.</summary>
    const float FallingSpeed = 5;

    /// <summary>Metres below where he stood last. Whoever jumps on a platform down there comes back to it.</summary>
    const float DeepestJump = 6;

    /// <summary>Seconds in which the dead lose most of their speed below the world: who looks on keeps sight of it.</summary>
    const float Slowing = 0.7f;

    Vector3 lastStand;
    bool isBelowWorld;

    Vector3? IFollowedAvatar.FellFrom => isBelowWorld ? lastStand : null;

    /// <summary>Below all that there is to stand on, a fall has no end.</summary>
    bool HasFallen()
    {
        if (!IsBelowWorld(by: MaxFallBelow))
            return false;
        MeasureWorld();
        return IsBelowWorld(by: MaxFallBelow);
    }

    /// <summary>Once a frame.</summary>
    void WatchFall()
    {
        if (IsSeated || IsOnFoot || (VelocityAbsolute.Y > -FallingSpeed && WorldPosition.Y < lastStand.Y))
            lastStand = WorldPosition;
        bool wasBelow = isBelowWorld;
        isBelowWorld = FallsBelowWorld();
        if (!isBelowWorld || wasBelow)
            return;
        MeasureWorld();
        isBelowWorld = FallsBelowWorld();
    }

    /// <summary>Platforms and vehicles can be below the world, too. The dead don't jump.</summary>
    bool FallsBelowWorld() =>
        IsBelowWorld() && (IsInMode(SpawnRoleModeType.Dead) ? !IsOnFoot : lastStand.Y - WorldPosition.Y > DeepestJump);

    /// <summary>In a fixed step.</summary>
    void ComeToRest()
    {
        RigidBody.Controller.Move(RigidBody.Controller.Velocity * MathF.Exp(-Time.FixedDelta / Slowing));
        RigidBody.UpdateVelocity();
    }

    /// <summary>Who swims can come up again.</summary>
    bool IsBelowWorld(float by = 0) => WorldPosition.Y < QBGameControllerBase.WOCM.WorldBounds.Min.Y - by
        && (by > 0 || IsInMode(SpawnRoleModeType.Dead) || RigidBody.WaterProximity == 0);

    /// <summary>Builders add and move things all the time. What falls as well, such as a vehicle, is nothing to stand on.</summary>
    static void MeasureWorld()
    {
        foreach (var thing in QBGameControllerBase.WOCM.WorldObjects.Values)
            if (thing is QBCubeModelTerrain or QBCubeModelInstance { IsByItself: true })
                QBGameControllerBase.WOCM.UpdateWorldBounds(((QBCubeModelBase)thing).GetWorldBounds());
    }
}
