using Pavuro.Client.Avatar;
using Pavuro.Client.Session;

namespace Pavuro.Client.Vehicles;

/// <summary>Tells how fast the player is while that is very fast, whatever carries him.</summary>
public sealed class SpeedOMeter : Component
{
    /// <summary>In km/h.</summary>
    const float Worth = 100;

    const float KmhPerSpeed = 3.6f;

    /// <summary>Nobody brakes to such a part of his speed between two pictures.</summary>
    const float Stopped = 1 / 3f;

    float curSpeed;

    public required CanvasGroup SpeedGroup { get; set; }

    public required Text SpeedText { get; set; }

    protected override void OnCreate() => SpeedGroup.Alpha = 0;

    protected override void Update()
    {
        if (QBGameControllerBase.GameOrNone?.Find<QBLocalObjectController>()?.CurrentWorldObject is not { } carrier)
            return;
        if (carrier.SceneObject.Get<QBRigidBody>() is not { } motor)
        {
            SpeedGroup.Alpha = 0;
            return;
        }
        float speed = motor.Velocity.Length() * KmhPerSpeed;
        // Whoever comes back from a fall, or has met the ground, stands still at once.
        if (speed < curSpeed * Stopped)
            (curSpeed, SpeedGroup.Alpha) = (speed, 0);
        curSpeed = Numbers.Lerp(curSpeed, speed, Time.Delta);
        // Comes and goes within a second.
        SpeedGroup.Alpha = Numbers.MoveTowards(SpeedGroup.Alpha, curSpeed > Worth ? 1 : 0, Time.Delta);
        if (SpeedGroup.Alpha > 0)
            SpeedText.Value = $"{(int)curSpeed} km/h";
    }
}
