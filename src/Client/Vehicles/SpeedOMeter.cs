using Pavuro.Client.Avatars;
using Pavuro.Client.Session;

namespace Pavuro.Client.Vehicles;

/// <summary>Shows the player's speed when it is very high, on foot or in any vehicle.</summary>
public sealed class SpeedOMeter : Component
{
    /// <summary>Minimum speed to show, in km/h.</summary>
    const float MinShownSpeed = 100;

    const float KmhPerSpeed = 3.6f;

    /// <summary>No vehicle can slow down to this fraction of its speed within a frame.</summary>
    const float StopFraction = 1 / 3f;

    float curSpeed;

    public required CanvasGroup SpeedGroup { get; set; }

    public required Text SpeedText { get; set; }

    protected override void OnCreate() => SpeedGroup.Alpha = 0;

    protected override void Update()
    {
        if (QBGameControllerBase.GameOrNull?.Find<QBLocalObjectController>()?.CurrentWorldObject is not { } carrier)
            return;
        if (carrier.SceneObject.Get<QBRigidBody>() is not { } motor)
        {
            SpeedGroup.Alpha = 0;
            return;
        }
        float speed = motor.Velocity.Length() * KmhPerSpeed;
        // The avatar has respawned or hit the ground, so the speed is reset immediately.
        if (speed < curSpeed * StopFraction)
            (curSpeed, SpeedGroup.Alpha) = (speed, 0);
        curSpeed = Numbers.Lerp(curSpeed, speed, Time.Delta);
        // Fades in and out within a second.
        SpeedGroup.Alpha = Numbers.MoveTowards(SpeedGroup.Alpha, curSpeed > MinShownSpeed ? 1 : 0, Time.Delta);
        if (SpeedGroup.Alpha > 0)
            SpeedText.Value = $"{(int)curSpeed} km/h";
    }
}
