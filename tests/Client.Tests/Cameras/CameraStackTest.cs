/*
 * Checks the stack of cameras in a controller: who is told what, which camera is on top, and what
 * the manager then shows. Three recording cameras share one list of events, so the order of calls
 * between them is visible. The constructor makes the controller the manager's current one and
 * empties the list, and each test then changes the stack and lets a frame pass where the view has
 * to follow.
 */
using Pavuro.Client.Cameras;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Foundation;
using Pavuro.Client.UI;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Cameras;

public sealed class CameraStackTest : IDisposable
{
    readonly FilmSet set = new();
    readonly List<string> events = [];
    readonly QBCameraController controller = new();
    readonly Teller a, b, c;

    /// <summary>
    /// Field initializers run before this body, so the list of events already exists when the
    /// cameras are created with it. The list is cleared last, to drop whatever the setup itself
    /// recorded.
    /// </summary>
    public CameraStackTest()
    {
        (a, b, c) = (Camera("a", CameraType.ThirdPerson), Camera("b", CameraType.LobbyState), Camera("c", CameraType.DeadCamera));
        controller.Initialize([a, b, c]);
        set.Manager.SetCameraController(controller);
        events.Clear();
    }

    public void Dispose() => set.Dispose();

    /// <summary>
    /// From bottom to top, the stack goes through a; a b; a b c; a c; a c; a c c; a c; a; a b; a;
    /// and empty.
    /// </summary>
    [Fact]
    public void CameraStack_CamerasPushedAndRemoved_NotifiesThemInOrder()
    {
        Check(() => controller.SetCamera(CameraType.ThirdPerson), a, "a enters");
        Check(() => controller.PushCamera(CameraType.LobbyState), b, "a is suspended", "b enters");
        Check(() => controller.PushCamera(c), c, "b is suspended", "c enters");
        // A camera removed from below the top only exits. The top one hears nothing, and removing
        // a camera that is not on the stack, as in the next step, is silent.
        Check(() => controller.RemoveCamera(CameraType.LobbyState), c, "b exits");
        Check(() => controller.RemoveCamera(b), c);
        // The same camera can be on the stack twice, and each removal takes away one entry only.
        Check(() => controller.PushCamera(c), c, "c is suspended", "c enters");
        Check(() => controller.RemoveCamera(c), c, "c exits", "c resumes");
        Check(() => controller.RemoveCamera(c), a, "c exits", "a resumes");
        Check(() => controller.PushCamera(b), b, "a is suspended", "b enters");
        // Setting a camera empties the stack from the top down before the camera enters, even if
        // it was already on it.
        Check(() => controller.SetCamera(a), a, "b exits", "a exits", "a enters");
        Check(() => controller.RemoveCamera(a), null, "a exits");
        // Only a type given to Initialize can be chosen by type.
        Assert.Throws<KeyNotFoundException>(() => controller.SetCamera(CameraType.GhostCamera));
        // A frame with an empty stack must pass without an exception.
        set.Pass(0.02);

        void Check(Action step, Teller? top, params string[] expected)
        {
            step();
            Assert.Equal(expected, events);
            Assert.Same(top, set.Manager.CurrentCamera);
            events.Clear();
        }
    }

    [Fact]
    public void CameraStack_TopCameraDestroyed_ResumesCameraBelow()
    {
        var seat = Camera("seat", CameraType.VehicleCamera);
        controller.SetCamera(a);
        controller.PushCamera(seat);
        seat.Object.Destroy();
        // Cleared after the destruction, so the resumption has to come from the next frame, in
        // which the manager finds the top camera gone. The view takes the pose of the camera below
        // in that same frame.
        events.Clear();
        a.Transform.Position = new(1, 2, 3);

        set.Pass(0.02);

        Assert.Equal(["a resumes"], events);
        Assert.Equal(a.Transform.Position, set.View.Position);
    }

    [Fact]
    public void IgnoredInput_SeveralCamerasOnStack_ReachesAll()
    {
        controller.SetCamera(a);
        controller.PushCamera(b);
        set.Manager.IgnoreInputTypes(IgnoreInputTypes.MouseMovement | IgnoreInputTypes.Keys);
        // Only cameras on the stack are reached, so c may still turn.
        Assert.Equal((false, false, true), (a.MayTurn, b.MayTurn, c.MayTurn));

        controller.RemoveCamera(b);
        // The new flags replace the old ones, so a may turn again. Having left the stack, b is not
        // told and keeps its earlier state.
        set.Manager.IgnoreInputTypes(IgnoreInputTypes.Avatar);
        Assert.Equal((true, false), (a.MayTurn, b.MayTurn));

        QBGameControllerBase.PlayModeUI = new Lobby();
        Assert.False(a.MayTurn);
    }

    /// <summary>
    /// A controller keeps its stack while another one is active. Without a current camera shots
    /// start at the view itself, and with a on top they start 0.3 in front of it.
    /// </summary>
    [Fact]
    public void CameraController_ActivatedAgain_ShowsItsCamera()
    {
        controller.SetCamera(a);
        var other = new QBCameraController();
        other.Initialize([]);
        set.Manager.SetCameraController(other);
        Assert.Null(set.Manager.CurrentCamera);
        Assert.Equal(set.View.Position, set.Manager.FireOrigin);

        set.Manager.SetCameraController(controller);
        Assert.Same(a, set.Manager.CurrentCamera);
        Assert.Equal(set.View.Position + set.View.Forward * 0.3f, set.Manager.FireOrigin);
    }

    [Fact]
    public void CameraPose_ContainsNaN_IsIgnored()
    {
        controller.SetCamera(a);
        a.Transform.Position = new(1, 2, 3);
        set.Pass(0.02);
        // One bad coordinate is enough to reject the pose, and the view stays at the last good
        // one.
        a.Transform.Position = new(1, float.NaN, 3);
        set.Pass(0.02);
        Assert.Equal(new(1, 2, 3), set.View.Position);
    }

    [Fact]
    public void CullingMask_ModeChanges_ShowsLayersOfMode()
    {
        var (manager, camera) = (set.Manager, set.Manager.MainCamera);
        manager.Init();
        Assert.False(Shows(LayerFlags.Logic) || Shows(LayerFlags.Hidden) || Shows(LayerFlags.Preview) || Shows(LayerFlags.UXElement));
        Assert.True(Shows(LayerFlags.Default) && Shows(LayerFlags.Player));
        // The mask for ordinary play, which the default mode has to bring back bit for bit after
        // the special modes.
        int ordinary = camera.CullingMask;

        manager.CamMaskMode = MaskMode.AvatarLobbyFocus;
        Assert.Equal(((int)LayerFlags.CamRotateTarget, true), (camera.CullingMask, manager.BlueModeEnabled));
        manager.CamMaskMode = MaskMode.SkyBoxOnly;
        Assert.Equal(0, camera.CullingMask);
        manager.CamMaskMode = MaskMode.Default;
        Assert.Equal((ordinary, false), (camera.CullingMask, manager.BlueModeEnabled));

        // Init reads the game mode, and in edit mode the logic layer is shown as well. The detour
        // through another mode must not lose it.
        QBGameControllerBase.GameSessionData = new() { gameMode = QBGameMode.Edit };
        manager.Init();
        Assert.True(Shows(LayerFlags.Logic));
        manager.CamMaskMode = MaskMode.SkyBoxOnly;
        manager.CamMaskMode = MaskMode.Default;
        Assert.True(Shows(LayerFlags.Logic));
        QBGameControllerBase.GameSessionData = null;

        bool Shows(LayerFlags layer) => (camera.CullingMask & (int)layer) != 0;
    }

    [Fact]
    public void Mute_NewGameStarts_RestoresVolume()
    {
        float volume = Audio.Volume;
        MainCameraManager.Mute = true;
        Assert.Equal(0, Audio.Volume);
        // Creating another set stands for the start of a new game, which has to clear the static
        // mute and restore the volume from before it.
        using var next = new FilmSet();
        Assert.Equal((false, volume), (MainCameraManager.Mute, Audio.Volume));
    }

    Teller Camera(string name, CameraType type) => SceneObject.Create(name).Add(new Teller { Type = type, Told = events });

    /// <summary>Records the calls it receives.</summary>
    sealed class Teller : QBCameraBase
    {
        public CameraType Type;
        public List<string> Told = [];

        public override CameraType CameraType => Type;

        /// <summary>
        /// Lets the tests read whether the base class currently accepts input.
        /// </summary>
        public bool MayTurn => InputActive;

        /// <summary>
        /// The object's text is its name, so the camera called a records "a enters".
        /// </summary>
        public override void Enter(QBCameraController camController) => Told.Add($"{Object} enters");

        public override void Exit(QBCameraController camController) => Told.Add($"{Object} exits");

        public override void Suspend(QBCameraController camController) => Told.Add($"{Object} is suspended");

        public override void Resume(QBCameraController camController) => Told.Add($"{Object} resumes");
    }
}
