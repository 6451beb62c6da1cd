/*
 * Reports an object's box and velocity to the water's SplashController in each update while the
 * water is active. Nothing is reported until Initialize has supplied the object.
 */
using Pavuro.Client.Physics;
using Pavuro.Client.Session;

namespace Pavuro.Client.Themes;

/// <summary>Creates splashes and rings for a moving object.</summary>
public class WaterSplashComponent : Component
{
    IMovable? movingObject;
    Bounds bounds;
    Vector3 offset;
    int waterObjectID;

    public virtual void Initialize(IMovable movable)
    {
        movingObject = movable;
        bounds = movable.Bounds;
        // The center can differ from the position, so Update adds this offset to the current
        // position.
        offset = bounds.Center - movable.Position;
        Enabled = true;
    }

    protected override void Update()
    {
        if (movingObject is null || QBGameControllerBase.WaterPlaneManager.OrNull() is not { IsActive: true } water)
            return;
        // 0 means that no ID has been requested yet.
        if (waterObjectID == 0)
            waterObjectID = water.Splash.NewObjectID();
        water.Splash.WaterSplash(water, new(movingObject.Position + offset, bounds.Size), movingObject.Velocity, waterObjectID);
    }
}
