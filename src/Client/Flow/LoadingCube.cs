/*
 * Turns the cube a little each frame once there is a game, and destroys its own object when play
 * begins.
 */
using Pavuro.Client.Session;

namespace Pavuro.Client.Flow;

/// <summary>Rotates while the player is joining.</summary>
public sealed class LoadingCube : Component
{
    const float DegreesPerSecond = -60;

    public required SceneObject Cube { get; set; }

    protected override void Update()
    {
        if (QBGameControllerBase.GameOrNull is null)
            return;
        if (QBGameControllerBase.JoinState == QBJoinState.Playing)
            Object.Destroy();
        // Scaling by frame time keeps the speed independent of the frame rate: 0.1 seconds give -6
        // degrees, a full turn takes 6 seconds.
        Cube.Transform.Rotate(Vector3.UnitZ, DegreesPerSecond * Time.RealDelta);
    }
}
