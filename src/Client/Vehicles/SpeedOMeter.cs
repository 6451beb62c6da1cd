using Pavuro.Client.Avatar;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Vehicles;

/// <summary>Tells how fast the player is while that is very fast, whatever carries him.</summary>
public sealed class SpeedOMeter : Component
{
    /// <summary>In km/h.</summary>
    const float Worth = 100;

    const float KmhPerSpeed = 3.6f;

    float curSpeed;

    // The scene names them.

    public CanvasGroup SpeedGroup { get; set; } = null!;

    public Text SpeedText { get; set; } = null!;

    protected override void OnCreate() => SpeedGroup.Alpha = 0;

    protected override void Update()
    {
        if (QBGameControllerBase.WOCM is null || QBGameControllerBase.Game.PlayerController?.CurrentWorldObject is not { } carrier)
            return;
        if (carrier.SceneObject.Get<QBRigidBody>() is not { } motor)
        {
            SpeedGroup.Alpha = 0;
            return;
        }
        curSpeed = Numbers.Lerp(curSpeed, motor.Velocity.Length() * KmhPerSpeed, Time.Delta);
        // Comes and goes within a second.
        SpeedGroup.Alpha = Numbers.MoveTowards(SpeedGroup.Alpha, curSpeed > Worth ? 1 : 0, Time.Delta);
        if (SpeedGroup.Alpha > 0)
            SpeedText.Value = $"{(int)curSpeed} km/h";
    }
}
