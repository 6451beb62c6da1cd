/*
 * Runs the avatar's cameras in a simulated scene and checks what a player would see: where the
 * view is, how it is turned, its field of view, and how body and gun are shown. The tests build
 * their own FilmSet, pose the actor or choose cameras, let time pass with Run or single frames
 * with Pass, and then compare the view with the camera or the avatar. Screen size, cursor lock,
 * open lobby and covered screen are static state outside the set, so a test that changes one puts
 * it back as part of its steps.
 */
using System.Numerics;
using Pavuro.Client.Cameras;
using Pavuro.Client.Items;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Foundation;
using Pavuro.Client.Tests.World;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Content;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Cameras;

public sealed class AvatarCamerasTest
{
    /// <summary>The transition takes the given time at every frame rate, and ends exactly at the new camera.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Transition_AnyFrameRate_EndsAtNextCamera(bool soft)
    {
        // Holds, for each frame rate, the share of the way covered after half of the transition's
        // time.
        var half = new List<float>();
        foreach (int framesPerSecond in new[] { 20, 30, 60, 144 })
        {
            // A fresh set for each frame rate keeps one run's camera state out of the next.
            using var set = new FilmSet();
            // From yaw 350 to yaw 20 the short way is 30 degrees through zero, while the long way
            // would be 330 degrees back.
            set.Actor.Transform.SetPose(new(100, 0, 0), Rotations.FromAngles(0, 350, 0));
            set.Cameras.SetCamera(CameraType.ThirdPerson);
            set.Manager.CurrentCamera!.Reset();
            set.Run(3);
            var start = set.View.Position;
            set.Actor.Transform.SetPose(new(110, 0, 0), Rotations.FromAngles(0, 20, 0));
            set.Manager.CurrentCamera.Reset();
            set.Manager.StartTransitionCam(1, soft);
            set.Run(0.5, framesPerSecond);
            // Both values are taken at half time, because the total distance that way is divided
            // by is known only once the transition has ended.
            float way = Vector3.Distance(start, set.View.Position), turned = set.View.Angles.Y;
            set.Run(0.5, framesPerSecond);
            // The short way around.
            Assert.InRange(Numbers.AngleBetween(0, turned), -10.1f, 20.1f);
            half.Add(way / Vector3.Distance(start, set.View.Position));
            Assert.True(Vector3.Distance(set.Manager.CurrentCamera.Transform.Position, set.View.Position) < 0.01f);
            Assert.Equal(20, set.View.Angles.Y, 0.1f);
        }
        // The shares at 20 and at 144 frames per second may differ by one hundredth at most, so
        // progress has to depend on elapsed time and not on the number of frames.
        Assert.InRange(half.Max() - half.Min(), 0, 0.01f);
        // One share can stand for all, since the line above bounds their spread. A plain
        // transition is about halfway at half time, a soft one has already covered at least 95
        // percent.
        Assert.InRange(half[0], soft ? 0.95f : 0.45f, soft ? 1 : 0.55f);
    }

    /// <summary>There is no previous view to start from.</summary>
    [Fact]
    public void Transition_WorldIsCovered_EndsImmediately()
    {
        using var set = new FilmSet();
        set.Actor.Transform.SetPose(new(100, 0, 0), Quaternion.Identity);
        // Must be set before the camera is chosen, as the change of camera is what would start a
        // transition.
        Camera.IsScreenCovered = true;
        set.Cameras.SetCamera(CameraType.LobbyState);
        // A single short step is enough here, whereas an ordinary transition would still be on its
        // way.
        set.Run(0.02);
        Camera.IsScreenCovered = false;
        Assert.True(Vector3.Distance(set.Manager.CurrentCamera!.Transform.Position, set.View.Position) < 0.01f);
    }

    /// <summary>For any window size and any clothing.</summary>
    [Theory]
    [InlineData(1920, 1080, 1.8f)]
    [InlineData(1024, 640, 3.4f)]
    [InlineData(800, 1200, 6)]
    public void LobbyCamera_WorldIsHidden_ShowsAvatarOnPanel(int width, int height, float tall)
    {
        using var set = new FilmSet();
        // The screen size is static, so it is kept here and put back in the last step.
        var ordinary = (Screen.Width, Screen.Height);
        (Screen.Width, Screen.Height) = (width, height);
        // A place away from the origin and an odd yaw make sure that the picture is composed
        // relative to the avatar and not to the world.
        set.Actor.Transform.SetPose(new(40, 7, -9), Rotations.FromAngles(0, 130, 0));
        var canvas = SceneObject.Create("Canvas");
        canvas.Add(new Canvas());
        var panel = SceneObject.Create("Panel", canvas);
        var rect = panel.Add(new Rect { Anchor = Anchor.Bottom, Size = new(400, 200) });
        panel.Add(new AvatarPedestal());
        set.Manager.CamMaskMode = MaskMode.AvatarLobbyFocus;
        set.Cameras.SetCamera(CameraType.LobbyState);
        set.Cameras.LobbyStateCamera.AvatarHeight = tall;
        set.Run(2);

        var (feet, top) = (set.Actor.Transform.Position, set.Actor.Transform.Position + tall * Vector3.UnitY);
        // Screen positions grow upwards from the lower edge, so the crown has the larger Y.
        var (soles, crown) = (set.Manager.MainCamera.WorldToScreen(feet), set.Manager.MainCamera.WorldToScreen(top));
        // The soles stand on the panel's upper edge, within half a percent of the window's height,
        // which is 5.4 pixels at 1080.
        Assert.Equal(rect.ToScreen(rect.Max).Y, soles.Y, height * 0.005f);
        Assert.Equal(width / 2f, soles.X, 1f);
        // The camera has to adapt to AvatarHeight: whether the avatar is 1.8 or 6 tall, its top
        // ends between 60 and 92 percent of the window's height, which is 648 to 993.6 pixels at
        // 1080.
        Assert.InRange(crown.Y, height * 0.6f, height * 0.92f);

        // Hiding the panel must not move the avatar on the screen. Only when the manager has no
        // pedestal any more do the feet drop to the lowest three percent.
        panel.SetActive(false);
        set.Run(0.1);
        Assert.Equal(soles.Y, set.Manager.MainCamera.WorldToScreen(feet).Y, 0.5f);
        set.Manager.Pedestal = null;
        set.Run(0.1);
        Assert.InRange(set.Manager.MainCamera.WorldToScreen(feet).Y, 0, height * 0.03f);
        (Screen.Width, Screen.Height) = ordinary;
    }

    /// <summary>
    /// The field of view is 70 in first person and 60 in third person. After a tenth of a second it
    /// is still between them, and canceling has to set 60 at once, without another frame.
    /// </summary>
    [Fact]
    public void Transition_Canceled_SetsFieldOfViewOfCamera()
    {
        using var set = new FilmSet();
        set.Actor.Hold(new ToyGun());
        set.Cameras.SetCamera(CameraType.FirstPersonCamera);
        set.Run(0.4);
        Assert.Equal(70, set.Manager.FieldOfView);
        set.Cameras.SetCamera(CameraType.ThirdPerson);
        set.Run(0.1);
        Assert.InRange(set.Manager.FieldOfView, 61, 69);
        set.Manager.CancelTransitionCam();
        Assert.Equal(60, set.Manager.FieldOfView);
    }

    /// <summary>
    /// Both cameras must first turn by a measurable yaw, as otherwise the later check that nothing
    /// turned would prove nothing.
    /// </summary>
    [Fact]
    public void MouseLook_CursorUnlockedOrLobbyOpen_DoesNotTurn()
    {
        foreach (var camera in new[] { CameraType.ThirdPerson, CameraType.FirstPersonCamera })
        {
            using var set = new FilmSet();
            set.Actor.Hold(new ToyGun());
            set.Cameras.SetCamera(camera);
            Turn(200, 0);
            float yaw = Numbers.AngleBetween(0, set.View.Angles.Y);
            Assert.InRange(yaw, 9, 21);

            // Two blocked cases follow each other, first the unlocked cursor and then the open
            // lobby with the cursor locked again. One comparison of the yaw afterwards covers
            // both.
            Input.CursorLocked = false;
            Turn(300, 50);
            Input.CursorLocked = true;
            QBGameControllerBase.PlayModeUI = new Lobby();
            Turn(300, 50);
            QBGameControllerBase.PlayModeUI = null;
            Assert.Equal(yaw, Numbers.AngleBetween(0, set.View.Angles.Y), 0.1f);

            // Up and down, the angle is limited.
            Turn(0, 5000);
            // Measured from zero, the angle is signed, so 300 degrees reads as -60. Moving the
            // mouse up lowers X.
            Assert.Equal(-60, Numbers.AngleBetween(0, set.View.Angles.X), 0.2f);
            // The movement is larger than the one before because it has to cross the whole range,
            // from -60 to 60.
            Turn(0, -9000);
            Assert.Equal(60, Numbers.AngleBetween(0, set.View.Angles.X), 0.2f);

            // Moves the mouse in a single frame and then waits a second without movement, so that
            // the angles are read after the view has settled.
            void Turn(float x, float y)
            {
                set.Pass(0.02, new(x, y));
                set.Run(1);
            }
        }
    }

    /// <summary>Checks weapon and body in first person, in a vehicle's camera, and afterwards.</summary>
    [Fact]
    public void FirstPersonCamera_Left_RestoresWeaponAndBody()
    {
        using var set = new FilmSet();
        var gun = new ToyGun();
        set.Actor.Hold(gun);
        var body = set.Actor.Torso.Get<Renderer>()!;
        set.Cameras.SetCamera(CameraType.ThirdPerson);
        // The gun's parent in third person is the reference for Check: any other parent means that
        // the gun has been moved into the view.
        var hand = gun.Object.Parent;

        // Pushed and not set, so that the third person camera stays below and can take over at the
        // end.
        set.Cameras.PushCamera(CameraType.FirstPersonCamera);
        // Until the view has reached the head, it passes the visible body.
        set.Pass(0.05);
        Assert.Equal((ShadowMode.CastAndReceive, 1), (body.Shadows, set.Actor.Transparency));
        // A quarter of a second after the push the avatar must have begun to fade; a Transparency
        // of 1 means fully shown.
        set.Pass(0.2);
        Assert.InRange(set.Actor.Transparency, 0, 0.9f);
        Check(inView: true);
        // A DeadCamera serves as the vehicle's camera, since any camera on top has to give gun and
        // body back while it is there.
        var seat = SceneObject.Create("Seat").Add(new DeadCamera());
        seat.Initialize(set.Actor);
        set.Cameras.PushCamera(seat);
        Check(inView: false);
        set.Cameras.RemoveCamera(seat);
        Check(inView: true);

        set.Cameras.PushCamera(seat);
        // The gun is lost while the first person camera is covered by the seat. When the seat
        // goes, the view therefore has to fall through to third person, with the body visible
        // again.
        set.Actor.Hold(null);
        set.Cameras.RemoveCamera(seat);
        Assert.Equal(CameraType.ThirdPerson, set.Manager.CurrentCamera!.CameraType);
        Check(inView: false);

        void Check(bool inView)
        {
            // Waits until any transition is over, because gun and body change during it.
            set.Run(1);
            Assert.Equal(inView, gun.Object.Parent != hand);
            Assert.Equal(inView ? ShadowMode.ShadowOnly : ShadowMode.CastAndReceive, body.Shadows);
        }
    }

    /// <summary>Players who lost their gun because they were shrunk saw their body from the inside, which shrinks more slowly.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void FirstPersonCamera_LeftWhileAvatarShrinks_HidesBodyFromInside(bool touch)
    {
        using var set = new FilmSet(touch ? CameraTemplates.Mobile() : null);
        set.Cameras.SetCamera(CameraType.ThirdPerson);
        set.Actor.Hold(new ToyGun());
        set.Cameras.SetCamera(CameraType.FirstPersonCamera);
        set.Run(1);
        set.Actor.Hold(null);
        // Shrinks the camera's values to a quarter at once, so the view leaves the head while it
        // is still inside the large body.
        MainCameraManager.GetSettings(QBGameType.Classic).ScaleCameraValues(0.25f);
        set.Cameras.SetCamera(CameraType.ThirdPerson);
        int framesInside = 0;
        for (int i = 0; i < 100; i++)
        {
            // Steps of two milliseconds give several frames near the head; all hundred together
            // last only 0.2 seconds.
            set.Pass(0.002);
            // The head is taken as a ball of radius 0.5 around a point 1.5 above the origin, and
            // frames outside it do not count.
            if (Vector3.Distance(set.View.Position, new(0, 1.5f, 0)) > 0.5f)
                continue;
            framesInside++;
            Assert.Equal(0, set.Actor.Transparency);
        }
        // Without enough frames inside, the loop would have skipped its check and passed without
        // testing anything.
        Assert.True(framesInside > 3);
    }

    /// <summary>The world's distance and the avatar's size, set in either order.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void CameraDistance_SettingsOrAvatarSizeChange_FollowsBoth(bool touch)
    {
        using var set = new FilmSet(touch ? CameraTemplates.Mobile() : null);
        set.Cameras.SetCamera(CameraType.ThirdPerson);
        var settings = MainCameraManager.GetSettings(QBGameType.Classic);
        // The avatar's scale multiplies this distance: 8 at half size gives 4, and 8 at double
        // size gives 16, whichever of the two is set first.
        var far = new DataDictionary { ["distanceToAvatar"] = 8f };

        settings.UpdateFromCameraSettings(far);
        settings.ScaleCameraValues(0.5f);
        Check(4);
        Assert.Equal(0.15f, set.Manager.CurrentCamera!.CameraRadius, 4);
        settings.ScaleCameraValues(2);
        settings.UpdateFromCameraSettings(far);
        Check(16);
        settings.ScaleCameraValues(1);
        // A distance that is not a number is ignored and the earlier one stays, so at scale 1 the
        // result is 8 again.
        settings.UpdateFromCameraSettings(new() { ["distanceToAvatar"] = float.NaN });
        Check(8);
        settings.SetDefaultSettings();
        Check(5);
        Assert.Equal(1, set.Actor.Transparency);

        void Check(float distance)
        {
            // Eight seconds let the view settle, even after the jump from 4 to 16.
            set.Run(8);
            var look = set.View.Position - set.Actor.Transform.Position;
            // Measured from the avatar's position with some room: for a distance of 4, from 3.8 to
            // 5.4 is accepted.
            Assert.InRange(look.Length(), distance * 0.95f, distance * 1.35f);
        }
    }

    [Fact]
    public void LobbyAndDeadCamera_AvatarMoves_KeepTheirSide()
    {
        using var set = new FilmSet();
        set.Cameras.SetCamera(CameraType.ThirdPerson);
        set.Run(1);
        set.Cameras.PushCamera(CameraType.LobbyState);
        ((LobbyStateCamera)set.Manager.CurrentCamera!).SetRotation(Rotations.FromAngles(0, 180, 0));
        set.Run(1);
        // Turned by 180 degrees, the lobby camera stands on the positive Z side and looks back
        // along negative Z.
        Assert.True(set.View.Position.Z > 4);
        Assert.Equal(180, set.View.Angles.Y, 0.1f);

        var before = set.View.Position;
        set.Cameras.SetCamera(CameraType.DeadCamera);
        set.Actor.Transform.Position = new(5, -3, 0);
        set.Run(1);
        Assert.True(Vector3.Distance(before, set.View.Position) < 0.01f);
        // The dead camera stays where the view was and only turns. It aims half a meter above the
        // avatar's position, hence -2.5 for an avatar at -3.
        Assert.InRange(Vectors.Angle(set.View.Forward, new Vector3(5, -2.5f, 0) - set.View.Position), 0, 0.1f);

        // The body is thrown back to below the camera, which must not flip over.
        set.Actor.Transform.Position = before with { Y = 0, Z = before.Z - 2 };
        // Moves the avatar in steps of 0.1 from two meters behind the camera's Z to three in front
        // of it, right through the point below, where aiming exactly would mean looking straight
        // down.
        while (set.Actor.Transform.Position.Z < before.Z + 3)
        {
            set.Actor.Transform.Position += new Vector3(0, 0, 0.1f);
            set.Pass(0.02);
            Assert.InRange(set.View.Angles.X, 0, 60);
        }
    }

    [Fact]
    public void BuilderCamera_FocusOnObject_FliesToIt()
    {
        using var set = new FilmSet();
        var builder = new QBGroup(Records.Of(1), Records.Nobody);
        var thing = new Ball(Records.Of(2, position: new(20, 10, 5)));
        // Works on a copy, so that the shared template keeps its state.
        var cameras = CameraTemplates.BuildMode().Copy().Get<AvatarCamerasDesktopBuildMode>()!;
        cameras.Initialize(builder);
        cameras.ActivateCameraController();
        cameras.SetCamera(CameraType.EditorCamera);
        set.Run(0.5);
        Assert.Equal(new(0, 2, 0), set.View.Position);

        set.Manager.CurrentCamera!.FocusOnObject(thing, 2, default, default);
        set.Run(2.1);
        var way = thing.WorldPivot - set.View.Position;
        // Half the diagonal of a cube with edge one is √3 / 2, about 0.866. Divided by the tangent
        // of 21 degrees, about 0.384, this gives a distance of about 2.26 from which the whole
        // object fits into the view.
        Assert.Equal(MathF.Sqrt(3) / 2 / MathF.Tan(21 * MathF.PI / 180), way.Length(), 0.01f);
        Assert.True(Vectors.Angle(way, set.View.Forward) < 0.1f);

        // Moving the mouse after the flight must leave the view on the object.
        set.Pass(0.02, new(400, 0));
        set.Run(1);
        Assert.True(Vectors.Angle(way, set.View.Forward) < 0.1f);
    }

    /// <summary>One meter in each direction.</summary>
    sealed class Ball(Dictionary<byte, object?> data) : QBWorldObjectClient(data, Records.Nobody)
    {
        public override Vector3 WorldPivot => WorldPosition;

        public override Bounds GetLocalBounds(BoundsContext boundsContext) => new(Vector3.Zero, Vector3.One);
    }
}

/// <summary>
/// The tests put this into the avatar's hand before they choose the first person camera, and taking
/// it away makes that camera give way.
/// </summary>
sealed class ToyGun : PickupItem
{
    public override AvatarItemType Type => AvatarItemType.CenterGun;
}
