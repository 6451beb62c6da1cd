/*
 * Checks the third-person, first-person and vehicle cameras by simulating them frame by frame and
 * measuring what the view does. A typical test builds a FilmSet, with the mobile template for
 * touch, chooses a camera and lets it settle with Run. It then sets the avatar's position and
 * velocity before each Pass and reads the view after it. Several limits are speeds multiplied by
 * the frame's length, so that they hold at different frame rates. Places made of cubes are created
 * before the set and therefore disposed after it.
 */
using System.Numerics;
using Pavuro.Client.Cameras;
using Pavuro.Client.Physics;
using Pavuro.Client.Tests.Physics;
using Pavuro.Content;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Cameras;

public sealed class FollowCameraTest
{
    const float Head = 1.5f;

    /// <summary>
    /// Runs through a maze of tunnels of different widths while the mouse moves constantly. No part of the image may be behind a surface,
    /// and the camera may only jump toward the head, to pass an obstacle.
    /// </summary>
    [Theory]
    [InlineData(20, false)]
    [InlineData(30, false)]
    [InlineData(60, false)]
    [InlineData(144, false)]
    [InlineData(60, true)]
    public void FollowCamera_NarrowTunnels_NeverEntersWallsOrJumpsBack(int framesPerSecond, bool touch)
    {
        for (int seed = 1; seed <= 6; seed++)
        {
            using var cave = new Cave(seed);
            using var set = new FilmSet(touch ? CameraTemplates.Mobile() : null);
            set.Actor.Transform.Position = cave.PlaceAt(0);
            set.Cameras.SetCamera(CameraType.ThirdPerson);
            double step = 1.0 / framesPerSecond;
            set.Pass(step);
            var before = FromHead();
            for (int frame = 1; frame < 12 * framesPerSecond; frame++)
            {
                float time = set.Time;
                var place = cave.PlaceAt((float)(time + step));
                set.Actor.VelocityRelative = (place - set.Actor.Transform.Position) / (float)step;
                set.Actor.Transform.Position = place;
                // Mouse gives an accumulated position, so its difference is this frame's motion
                // and the total doesn't depend on the frame rate.
                set.Pass(step, Mouse(time + step) - Mouse(time));

                Assert.True(cave.IsFree(set.Manager.MainCamera), $"seed {seed}, {time:0.00} s: looks into the rock at {set.View.Position}");
                var now = FromHead();
                float outwards = now.Length() - before.Length();
                // Only growth is limited: at 60 frames per second the camera may back off by 0.175
                // meters in a frame, while a jump inwards gives a negative number and passes.
                Assert.True(outwards < 10.5f * step, $"seed {seed}, {time:0.00} s: {outwards} m away from the head in one frame");
                // Very close to the head a tiny move swings the direction widely, so the angle
                // counts only beyond 0.3 meters; at 60 frames per second its limit is 10 degrees.
                if (MathF.Min(now.Length(), before.Length()) > 0.3f)
                    Assert.True(Vectors.Angle(before, now) < 600 * step,
                        $"seed {seed}, {time:0.00} s: {Vectors.Angle(before, now)} degrees in one frame");
                before = now;
            }

            Vector3 FromHead() => set.View.Position - set.Actor.Transform.Position - new Vector3(0, Head, 0);
        }

        // Up to 200 degrees per second.
        static Vector2 Mouse(double time) =>
            new((float)(1200 * Math.Sin(time * 1.7) + 700 * Math.Sin(time * 2.9)), (float)(500 * Math.Sin(time * 2.3)));
    }

    /// <summary>Four stairs of half a meter per second, each climbed in half its time. Then the avatar grows to twice its size.</summary>
    [Theory]
    [InlineData(false, 20)]
    [InlineData(false, 144)]
    [InlineData(true, 60)]
    public void FollowCamera_StairsOrGrowth_MovesSmoothly(bool touch, int framesPerSecond)
    {
        using var set = new FilmSet(touch ? CameraTemplates.Mobile() : null);
        set.Cameras.SetCamera(CameraType.ThirdPerson);
        set.Run(3, framesPerSecond);
        double step = 1.0 / framesPerSecond;
        float slowest = float.MaxValue, fastest = 0;
        for (double time = step; time < 2; time += step)
        {
            // Each stair takes 0.25 seconds and is climbed in the first half of them. At 1.0625
            // seconds, time * 4 is 4.25, so stair is 4, half of the climb is done and the height
            // is 0.5 * 4.5 = 2.25 meters.
            double stair = Math.Floor(time * 4);
            set.Actor.Transform.Position = new(0, (float)(0.5 * (stair + Math.Min(1, (time * 4 - stair) * 2))), (float)time * 2);
            float rise = Rise();
            if (time > 1)
                (slowest, fastest) = (MathF.Min(slowest, rise), MathF.Max(fastest, rise));
        }
        // The avatar alternates between 4 and 0 m/s, on average 2. The camera has to even this out
        // and stay between 1 and 3 m/s.
        Assert.InRange(slowest, 1, 2);
        Assert.InRange(fastest, 2, 3);

        set.Run(2, framesPerSecond);
        float before = set.View.Position.Y;
        MainCameraManager.GetSettings(QBGameType.Classic).ScaleCameraValues(2);
        for (int frame = 0; frame < 3 * framesPerSecond; frame++)
            Assert.InRange(Rise(), -0.1f, 10);
        Assert.True(set.View.Position.Y > before + 2);

        // Runs a frame itself and returns the camera's vertical speed in it, so each call moves
        // time on.
        float Rise()
        {
            float height = set.View.Position.Y;
            set.Pass(step);
            return (set.View.Position.Y - height) / (float)step;
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void FollowCamera_FastRiseOrFall_KeepsAvatarOnScreen(bool touch)
    {
        const float Shoulders = 1.2f;
        using var set = new FilmSet(touch ? CameraTemplates.Mobile() : null);
        set.Cameras.SetCamera(CameraType.ThirdPerson);
        set.Run(1);
        // Half the height of the image at a distance of one meter. The angle is in degrees, and
        // dividing by 360 instead of 180 also halves it.
        float half = MathF.Tan(Camera.Main!.FieldOfView * MathF.PI / 360);
        // From 45 m/s up to almost 60 m/s down in 210 frames, or 3.5 seconds, which is a change of
        // 30 m/s per second.
        for (float speed = 45; speed > -60; speed -= 0.5f)
        {
            set.Actor.VelocityRelative = new(0, speed, 0);
            set.Actor.Transform.Position += set.Actor.VelocityRelative / 60;
            set.Pass(1 / 60.0);
            var seen = set.View.ToLocal(set.Actor.Transform.Position + new Vector3(0, Shoulders, 0));
            // At depth Z the image reaches half * Z up and down. A point behind the camera has a
            // negative Z and fails as well.
            Assert.True(MathF.Abs(seen.Y) < half * seen.Z, $"at {speed} m/s: {seen}");
        }
    }

    /// <summary>Thrown up by a trampoline, twice.</summary>
    [Theory]
    [InlineData(false, 16)]
    [InlineData(false, 25)]
    [InlineData(true, 25)]
    public void FollowCamera_Trampoline_KeepsAvatarNearScreenCenter(bool touch, float speed)
    {
        const float Chest = 1, Crown = 1.85f;
        using var set = new FilmSet(touch ? CameraTemplates.Mobile() : null);
        set.Cameras.SetCamera(CameraType.ThirdPerson);
        set.Run(1);
        float half = MathF.Tan(Camera.Main!.FieldOfView * MathF.PI / 360);
        for (int leap = 0; leap < 2; leap++)
        {
            set.Actor.IsInAir = true;
            // The height speed * time - 15 * time * time returns to zero after speed / 15 seconds:
            // a speed of 25 gives 1.67 seconds and a peak of 10.4 meters.
            for (float time = 0; time < speed / 15; time += 1 / 60f)
            {
                set.Actor.VelocityRelative = new(0, speed - 30 * time, 0);
                set.Actor.Transform.Position = new(0, speed * time - 15 * time * time, 0);
                set.Pass(1 / 60.0);
                Assert.True(Seen(Crown) < 0.67f && Seen(Chest) > -0.67f, $"after {time:0.00} s: from {Seen(Chest)} to {Seen(Crown)}");
            }
            set.Actor.IsInAir = false;
            set.Pass(1 / 60.0);
        }

        // Height in the image of a point above the avatar's position, where 0 is the center and 1
        // or -1 the upper or lower edge.
        float Seen(float height)
        {
            var place = set.View.ToLocal(set.Actor.Transform.Position + new Vector3(0, height, 0));
            return place.Y / place.Z / half;
        }
    }

    /// <summary>For example, the player has left a jetpack, or opened the menu on a lift.</summary>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    [InlineData(true, true)]
    public void FollowCamera_EnteredOrResumedInAir_KeepsItsHeight(bool touch, bool isResumed)
    {
        using var set = new FilmSet(touch ? CameraTemplates.Mobile() : null);
        set.Cameras.SetCamera(CameraType.ThirdPerson);
        set.Run(1);
        float before = set.View.Position.Y;
        if (isResumed)
            set.Cameras.PushCamera(CameraType.LobbyState);
        // No frame runs between this move and the change of camera, so the camera can't approach
        // the new height beforehand. A second later it must be 50 meters higher, within 0.1.
        set.Actor.Transform.Position = new(0, 50, 0);
        set.Actor.IsInAir = true;
        if (isResumed)
            set.Cameras.RemoveCamera(CameraType.LobbyState);
        else
            set.Cameras.SetCamera(CameraType.ThirdPerson);
        set.Run(1);
        Assert.Equal(before + 50, set.View.Position.Y, 0.1f);
    }

    /// <summary>Jumps two meters high, first back to the ground and then onto a higher place.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void FollowCamera_Jump_KeepsLandingSpotOnScreen(bool touch)
    {
        using var set = new FilmSet(touch ? CameraTemplates.Mobile() : null);
        set.Cameras.SetCamera(CameraType.ThirdPerson);
        set.Run(1);
        float half = MathF.Tan(Camera.Main!.FieldOfView * MathF.PI / 360);
        foreach (float landing in new[] { 0, 1.5f })
        {
            set.Actor.IsInAir = true;
            // The jump peaks at 2 meters after 0.5 seconds. The second condition keeps the loop
            // going while the avatar is still rising below a landing place at 1.5 meters, which it
            // reaches on its way down at 0.75 seconds.
            for (double time = 0; set.Actor.Transform.Position.Y >= landing || time < 0.5; time += 1 / 60.0)
            {
                set.Actor.VelocityRelative = new(0, (float)(8 - 16 * time), 0);
                set.Actor.Transform.Position = new(0, (float)(8 * time - 8 * time * time), 0);
                set.Pass(1 / 60.0);
                var seen = set.View.ToLocal(new(0, landing, 0));
                Assert.True(MathF.Abs(seen.Y) < half * seen.Z, $"after {time:0.00} s: {seen}");
            }
            set.Actor.IsInAir = false;
            set.Actor.VelocityRelative = default;
            // The loop ends with the avatar just below the landing height, so it is put onto it
            // before the camera's motion is measured.
            set.Actor.Transform.Position = new(0, landing, 0);
            float before = set.View.Position.Y;
            for (int frame = 0; frame < 60; frame++, before = set.View.Position.Y)
            {
                set.Pass(1 / 60.0);
                Assert.InRange(set.View.Position.Y - before, -0.05f, 0.15f);
            }
        }
    }

    /// <summary>The view turns past a post and past a wall.</summary>
    [Theory]
    [InlineData(0.4f, false)]
    [InlineData(4, true)]
    public void FollowCamera_ThinOrWideObstacle_MovesInOnlyForWide(float width, bool pullsIn)
    {
        using var world = new CubePlace();
        world.AddBlock(new(-width / 2, -1, -3), new(width / 2, 5, -2.6f));
        using var set = new FilmSet();
        set.Cameras.SetCamera(CameraType.ThirdPerson);
        // Starts turned aside, so that the view's later turn carries the camera past the block,
        // which lies at negative z from the avatar.
        set.Actor.Transform.Rotation = Rotations.FromAngles(0, 60, 0);
        set.Manager.CurrentCamera!.Reset();
        set.Run(2);
        float ordinary = Distance(), nearest = ordinary;
        for (int frame = 0; frame < 60; frame++)
        {
            set.Pass(1 / 60.0, new(-40, 0));
            nearest = MathF.Min(nearest, Distance());
        }
        // The view has to end well past zero, or the block was not passed and the checks below
        // would prove nothing.
        Assert.InRange(set.View.Angles.Y, 180, 330);
        Assert.Equal(pullsIn, nearest < ordinary - 1);
        // The line above accepts up to a meter of approach for the post; this one allows only five
        // centimeters.
        Assert.True(pullsIn || nearest > ordinary - 0.05f);

        float Distance() => (set.View.Position with { Y = 0 }).Length();
    }

    [Fact]
    public void FollowCamera_DifferentFrameRates_MovesAlike()
    {
        // Small differences remain, because more frames show the mouse's movement slightly earlier or later.
        const float Meters = 0.32f, Degrees = 4;
        // ToArray runs the recordings one after another, so each set is disposed before the next
        // begins. The first, at 30 frames per second, is what the others are compared with.
        var paths = new[] { 30, 20, 60, 144 }.Select(Record).ToArray();

        foreach (var path in paths[1..])
            for (int i = 0; i < path.Count; i++)
            {
                Assert.True(Vector3.Distance(paths[0][i].Place, path[i].Place) < Meters,
                    $"{i / 2f} s: {paths[0][i].Place} and {path[i].Place}");
                Assert.True(Vectors.Angle(paths[0][i].Forward, path[i].Forward) < Degrees,
                    $"{i / 2f} s: {Vectors.Angle(paths[0][i].Forward, path[i].Forward)} degrees apart");
            }

        // Runs, jumps, turns and passes a wall. Returns the view after each half second.
        static List<(Vector3 Place, Vector3 Forward)> Record(int framesPerSecond)
        {
            using var world = new CubePlace();
            var wall = world.Prototype(1);
            for (int x = -3; x < 4; x++)
                for (int y = 0; y < 6; y++)
                    wall.AddCube(new(x, y, -3), new(new CubeCell(1)));
            world.Add(wall);
            using var set = new FilmSet();
            set.Actor.Transform.Position = Place(0);
            set.Cameras.SetCamera(CameraType.ThirdPerson);
            var path = new List<(Vector3, Vector3)>();
            double step = 1.0 / framesPerSecond;
            for (int frame = 1; frame <= 6 * framesPerSecond; frame++)
            {
                double time = frame * step;
                // The slope over the last millisecond gives the same velocity at each frame rate;
                // the distance since the last frame would depend on the step.
                set.Actor.VelocityRelative = (Place(time) - Place(time - 0.001)) / 0.001f;
                set.Actor.Transform.Position = Place(time);
                set.Pass(step, new Vector2((float)(Turn(time) - Turn(time - step)), 0));
                // True each half second, 12 times in all, so that the paths can be compared by
                // index. This needs an even frame rate: at 144 it takes frames 72, 144 and so on.
                if (frame * 2 % framesPerSecond == 0)
                    path.Add((set.View.Position, set.View.Forward));
            }
            return path;
        }

        static Vector3 Place(double time)
        {
            // A jump starts every 1.5 seconds, lasts 0.51 seconds and rises 0.99 meters; Max keeps
            // the avatar on the ground for the rest.
            double jump = time % 1.5;
            return new((float)time * 4 - 12, (float)Math.Max(0, 7.7 * jump - 15 * jump * jump), 0);
        }

        static double Turn(double time) => 2500 * Math.Sin(time * 1.3);
    }

    /// <summary>A hovercraft is lower than its driver's usual view. Under low ceilings, drivers saw the inside of the rock.</summary>
    [Theory]
    [InlineData(2, 0)]
    [InlineData(3, 0.8f)]
    public void VehicleCamera_LowTunnel_StaysOutOfRock(int tunnelHeight, float hopHeight)
    {
        const int Length = 30;
        // Cells are centered on whole numbers, so the cubes at y = -1 end at -0.5. In the tunnel
        // of height 2 the ceiling is at 1.5 and the seat at 0.6, which leaves 0.9 meters, less
        // than the 1.1 passed as above.
        const float Floor = -0.5f, Seat = 1.1f, Speed = 10;
        using var place = new CubePlace();
        var rock = place.Prototype(1);
        for (int x = -10; x <= 10; x++)
            for (int y = -2; y < tunnelHeight + 6; y++)
                for (int z = 0; z < Length; z++)
                    if (y < 0 || y >= tunnelHeight || Math.Abs(x) > 2)
                        rock.AddCube(new(x, y, z), new(new CubeCell(1)));
        place.Add(rock);
        using var set = new FilmSet();
        var seat = SceneObject.Create("Seat");
        var camera = CameraTemplates.Vehicle(seat.Transform, above: 1.1f).Copy(seat).Get<VehicleCamera>()!;
        camera.Initialize(set.Actor);
        set.Cameras.SetCamera(CameraType.ThirdPerson);
        set.Cameras.PushCamera(camera);
        for (float time = 0; time < Length / Speed; time += 1 / 60f)
        {
            seat.Transform.Position = new(0, Floor + Seat + hopHeight * MathF.Abs(MathF.Sin(4 * time)), time * Speed);
            set.Pass(1 / 60.0);
            // The upper and lower edge of what the camera shows.
            var eye = set.Manager.MainCamera;
            // Half the height of the near plane, where the image begins; rock between it and the
            // eye isn't drawn.
            float half = MathF.Tan(eye.FieldOfView * MathF.PI / 360) * eye.Near;
            foreach (float edge in new[] { -half, half })
                Assert.False(QBElipsoidOverlapCheck.ElipsoidOverlapCheckBool(new(0.01f), set.View.ToWorld(new(0, edge, eye.Near)),
                    Quaternion.Identity, (int)LayerFlags.Default, null), $"{time:0.00} s: looks into the rock at {set.View.Position}");
        }
    }

    [Fact]
    public void TouchVehicleCamera_StickHeldAndReleased_LooksAsideAndReturns()
    {
        using var set = new FilmSet(CameraTemplates.Mobile());
        var vehicle = SceneObject.Create("Vehicle");
        var camera = CameraTemplates.TouchVehicle(vehicle.Transform).Copy(vehicle).Get<AndroidVehicleCamera>()!;
        camera.Initialize(set.Actor);
        VirtualAxis aside = new("Mouse X"), up = new("Mouse Y");
        VirtualInput.Register(aside);
        VirtualInput.Register(up);
        set.Cameras.SetCamera(CameraType.ThirdPerson);
        set.Cameras.PushCamera(camera);
        set.Run(1);
        Assert.Equal(0, Rotations.ToAngles(set.View.Rotation).Y, 1f);

        (aside.Value, up.Value) = (1, 1);
        set.Run(1);
        var angles = Rotations.ToAngles(set.View.Rotation);
        Assert.Equal(90, angles.Y, 1f);
        // AngleBetween gives a signed difference, so 340 degrees count as 20 below zero.
        Assert.True(Numbers.AngleBetween(0, angles.X) < -15, $"{angles}");
        Assert.True(set.View.Position.Y > 0, $"{set.View.Position}");

        // Only the sideways axis is released; the other stays at 1, and the yaw must still return
        // to zero.
        aside.Value = 0;
        set.Run(1);
        Assert.Equal(0, Numbers.AngleBetween(0, Rotations.ToAngles(set.View.Rotation).Y), 1f);
    }

    [Theory]
    [InlineData(CameraType.ThirdPerson)]
    [InlineData(CameraType.FirstPersonCamera)]
    public void TouchCamera_DiagonalSwipe_TurnsInBothDirections(CameraType type)
    {
        using var set = new FilmSet(CameraTemplates.Mobile());
        set.Actor.Hold(new ToyGun());
        VirtualAxis aside = new("Mouse X"), down = new("Mouse Y");
        VirtualInput.Register(aside);
        VirtualInput.Register(down);
        set.Cameras.SetCamera(type);
        set.Run(1);
        var before = Rotations.ToAngles(set.View.Rotation);
        (aside.Value, down.Value) = (8, 8);
        set.Run(0.15);
        aside.Value = down.Value = 0;
        set.Run(1);
        var turn = Rotations.ToAngles(set.View.Rotation) - before;
        // Here a positive "Mouse Y" must raise the pitch, while for the touch vehicle camera it
        // lowers it. Both axes get the same value, so the pitch must exceed 70 percent of the yaw.
        Assert.True(turn.Y > 5 && turn.X > 0.7f * turn.Y, $"{turn}");
    }
}
