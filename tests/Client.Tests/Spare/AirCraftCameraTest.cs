/*
 * Places an aircraft camera on an eye object six units behind a craft and checks that it follows
 * the craft's turns and stays in front of walls.
 */
using System.Numerics;
using Pavuro.Client.Cameras;
using Pavuro.Client.Tests.Cameras;
using Pavuro.Client.Tests.Physics;
using Pavuro.Engine;
using Pavuro.Spare;

namespace Pavuro.Client.Tests.Spare;

public sealed class AirCraftCameraTest
{
    [Fact]
    public void AirCraftCamera_CraftTurnsOrWallIsBehindIt_StaysBehindCraftInFrontOfWall()
    {
        using var world = new CubePlace();
        using var set = new FilmSet();
        var craft = SceneObject.Create("Craft");
        craft.Transform.Position = new(0, 50, 0);
        var eye = SceneObject.Create("Eye", craft);
        eye.Transform.LocalPosition = new(0, 0, -6);
        var camera = eye.Add(new AirCraftCamera { LookAt = SceneObject.Create("Middle", craft).Transform });
        camera.Initialize(set.Actor);
        set.Cameras.SetCamera(CameraType.ThirdPerson);
        set.Actor.SetTransparency(0.2f);        // the player stood with their back to a wall
        set.Cameras.PushCamera(camera);
        // Pushing the camera must make the player opaque again.
        Assert.Equal(1, set.Actor.Transparency);
        craft.Transform.Rotation = Rotations.AngleAxis(90, Vector3.UnitY);
        set.Pass(0.02);
        // A quarter turn about the Y axis takes the eye's offset from (0, 0, -6) to (-6, 0, 0), at
        // height 50.
        Assert.True(Vector3.Distance(new(-6, 50, 0), set.View.Position) < 0.1f, $"{set.View.Position}");

        world.AddBlock(new(-4.5f, 46, -4), new(-3.5f, 54, 4));
        set.Pass(0.02);
        set.Pass(0.02);
        // The wall's near face is at -3.5, between craft and eye, so the camera has to move up to
        // it.
        Assert.InRange(set.View.Position.X, -3.6f, -3);
    }
}
