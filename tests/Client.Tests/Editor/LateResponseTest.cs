/*
 * Checks that the editor recovers when the server answers late, refuses a request or answers in an
 * unexpected order. A test joins a running game as "One", starts an action, delays or falsifies
 * the answer, and then waits for the state that the editor has to reach. The delay comes from
 * Stall, which blocks the room's thread, from PauseRoom, or from a proxy in front of the server.
 * Stall finds the room through the same profile name, so a test that joins under another name
 * can't rely on it.
 */
using Pavuro.Client.Editor;
using Pavuro.Client.Hints;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Client.Tests.Editor;

/// <summary>The server is busy for some seconds, and then continues.</summary>
public sealed class LateResponseTest : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance of the class for each test, so no test sees the world or the
    /// errors of another.
    /// </summary>
    readonly RunningGame run = new();

    /// <summary>
    /// Looked up at every use, because the state machine belongs to the current session. The cast
    /// only succeeds after joining in the Edit mode, so the tests of the avatar editor can't use
    /// it.
    /// </summary>
    static EditorStateMachine Machine => ((DesktopEditModeController)QBGameControllerBase.EditModeUI!).EditModeStateMachine!;

    public void Dispose()
    {
        // The input state is static and would otherwise outlive this game, with keys still held
        // down.
        Input.Reset();
        run.Dispose();
    }

    /// <summary>There can be only one practice model in the avatar editor. If it stayed, the tutorial couldn't be started again.</summary>
    [Fact]
    public void AvatarEditorTutorial_ModelArrivesLate_CanBeStartedAgain()
    {
        run.Join("One", QBGameMode.CharacterEditor);
        run.Until(() => Scenes.FindFirst<EnterCubeModelTutorial>() is not null);
        run.Frames(10);
        // Has to be counted before the click, because the arrival of the model is only recognized
        // by the count exceeding this number.
        int before = QBGameControllerBase.WOCM.WorldObjects.Count;
        // The room must already be asleep when the click sends its request. The model then comes
        // about seven seconds late.
        Stall();
        Scenes.FindFirst<EnterCubeModelTutorial>()!.OnClick();
        run.Until(() => QBGameControllerBase.WOCM.WorldObjects.Count > before);
        run.Frames(10);
        // The tutorial may have given up before the model came, and then there is nothing to
        // leave. Both outcomes are accepted, since only the second start matters.
        Scenes.FindFirst<DesktopCubeModelingControllerCubeTutorial>()?.Leave();
        run.Frames(10);
        run.Settle();
        Scenes.FindFirst<EnterCubeModelTutorial>()!.OnClick();
        run.Until(() => Scenes.FindFirst<DesktopCubeModelingControllerCubeTutorial>() is not null, seconds: 20);
    }

    /// <summary>
    /// The world gets a practice model first, so the one that the tutorial requests is refused. The
    /// limit of 4 seconds separates a reaction to the refusal from a long wait for a model that
    /// never comes.
    /// </summary>
    [Fact]
    public void AvatarEditorTutorial_ServerRejectsModel_StopsWaiting()
    {
        run.Join("One", QBGameMode.CharacterEditor);
        run.Until(() => Scenes.FindFirst<EnterCubeModelTutorial>() is not null);
        run.Frames(10);
        // There is already another practice model.
        QBGameControllerBase.OperationRequests.RequestBuiltInItem(BuiltInItem.CubeModel, QBGameControllerBase.WOCM.RootGroup.Id,
            new(1, 21, QBGameControllerBase.LocalPlayer.ProfileID), default, System.Numerics.Quaternion.Identity, System.Numerics.Vector3.One,
            localOwner: true, transferOwnershipToServerOnLeave: false);
        // The first model has to exist before the click, or the tutorial's own request could be
        // the one that succeeds.
        run.Settle();
        Scenes.FindFirst<EnterCubeModelTutorial>()!.OnClick();
        var screens = Scenes.FindFirst<Pavuro.Client.AvatarEditor.DesktopAvatarEditModeController>()!.Object;
        run.Until(() => screens.GetAllBelow<Text>().Exists(text => text.Value == "It can't be placed."), seconds: 4);
    }

    /// <summary>The tutorial took the rejection for its own, and its practice model stayed in the world.</summary>
    [Fact]
    public void Tutorial_EarlierItemRejectedFirst_Begins()
    {
        const int UnknownItem = 1_000_000;
        run.Join("One", QBGameMode.Edit);
        run.Frames(3);
        // While the room is paused, it answers neither request, so the only response is the one
        // that the test passes to the listener itself.
        using (run.PauseRoom())
        {
            // Sent before the tutorial starts, so that this request is the oldest one without an
            // answer when the failure arrives.
            QBGameControllerBase.OperationRequests.AddItemToWorld(UnknownItem, QBGameControllerBase.WOCM.RootGroup.Id, default,
                System.Numerics.Quaternion.Identity, localOwner: false, transferOwnershipToServerOnLeave: true, preview: false);
            Scenes.FindFirst<EnterCubeModelTutorial>()!.OnClick();
            run.Frames(3);
            ((IPeerListener)QBGameControllerBase.Game).OnOperationResponse((byte)QBOperationCodes.AddItemToWorld, Answer.Failed, new("\0"u8));
            // Lets the client process the failure while the tutorial's model is still outstanding.
            // Only afterwards does the room continue and deliver the model.
            run.Frames(3);
        }
        run.Until(() => Machine.CurEvent == EditorEvent.ESEditCubeTutorial);
    }

    [Fact]
    public void Group_ArrivesLate_IsNotEmpty()
    {
        run.Join("One", QBGameMode.Edit);
        run.Frames(3);
        var registry = QBGameControllerBase.WOCM;
        int[] members = [.. registry.RootGroup.Children.Where(wo => wo.HasInteractionFlag(InteractionFlags.Selectable)).Take(2)
            .Select(wo => wo.Id)];
        // The first id replaces the selection and the others extend it.
        foreach (int id in members)
            Machine.SelectWO(id, addToSelection: id != members[0], showVisuals: true);
        int locked = 0;
        // Members are locked one by one before the group is made. With two members, the first
        // response raises the count to 1 and the second to 2, which stalls the room just before it
        // handles the request for the group.
        registry.OnHierarchyLockedResponse += (_, _) =>
        {
            if (++locked == members.Length)
                Stall();
        };
        Machine.PushState(EditorEvent.ESWaitForGroup);
        run.Until(() => Machine.CurEvent != EditorEvent.ESWaitForGroup);
        run.Settle();
        // The sample world may have groups of its own, so the one with the highest id is taken as
        // the newest. Both sides are sorted because the order of the children doesn't matter.
        Assert.Equal(members.Order(), registry.WorldObjects.Values.OfType<QBGroup>().MaxBy(group => group.Id)!.Children.Select(wo => wo.Id).Order());
    }

    /// <summary>The editor is locked while it waits.</summary>
    [Fact]
    public void Group_MemberDeletedByOthers_FailsImmediately()
    {
        run.Join("One", QBGameMode.Edit);
        run.Frames(3);
        int[] members = [.. QBGameControllerBase.WOCM.RootGroup.Children.Where(wo => wo.HasInteractionFlag(InteractionFlags.Selectable))
            .Take(2).Select(wo => wo.Id)];
        foreach (int id in members)
            Machine.SelectWO(id, addToSelection: id != members[0], showVisuals: true);
        // Removes the member directly in the server's room, so the editor asks for a group with an
        // object that the server no longer has.
        run.AskRoom(room =>
        {
            room.Remove(room.World.Find(members[1])!);
            return 0;
        });
        Machine.PushState(EditorEvent.ESWaitForGroup);
        run.Until(() => Machine.CurEvent != EditorEvent.ESWaitForGroup, seconds: 4);
    }

    /// <summary>The builder then had the avatar for playing in the editor, could neither fly nor playtest, and had to join again.</summary>
    [Fact]
    public void Playtest_ToolSelectedBeforeAvatarArrives_BeginsAndEnds()
    {
        run.Join("One", QBGameMode.Edit);
        run.Frames(3);
        var (screens, player) = ((DesktopEditModeController)QBGameControllerBase.EditModeUI!, (QBLocalPlayerBuilder)QBGameControllerBase.LocalPlayer);
        var tutorial = Scenes.FindFirst<EnterCubeModelTutorial>()!;
        // Keeps the avatar from arriving until the tutorial has been clicked, so that the click
        // falls into the change of modes.
        using (run.PauseRoom())
        {
            screens.EnterPlayMode();
            tutorial.OnClick();
            run.Frames(3);
        }
        // Walk mode shows that the click didn't displace the pending playtest. The second half
        // repeats this for the way back.
        run.Until(() => Machine.CurEvent == EditorEvent.ESWalkMode, seconds: 10);
        using (run.PauseRoom())
        {
            ((ILeaveEditPlayModeHandler)QBGameControllerBase.PlayModeUI!).LeaveEditPlayMode();
            tutorial.OnClick();
            run.Frames(3);
        }
        run.Until(() => Machine.CurEvent == EditorEvent.ESTerrainEdit, seconds: 10);
        // The player has to control the avatar for building again. The state of the editor alone
        // wouldn't reveal a wrong one.
        Assert.Equal(player.BuildModeSpawnRoleId, player.WoId);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>
    /// On a slow connection, the first publishing takes a minute because of its image, and builders can stop waiting. They were then told
    /// that it had failed, and that nothing could go into their inventory.
    /// </summary>
    [Fact]
    public void Publish_StillUploading_OtherUploadsWait()
    {
        run.Join("One", QBGameMode.Edit);
        run.Frames(3);
        var (game, requests) = (QBGameControllerBase.Game, QBGameControllerBase.OperationRequests);
        List<string> results = [];
        game.OnPublishedPlanet += results.Add;
        Assert.True(requests.PublishPlanet(out _));
        run.Until(() => DataUploadManager.IsUploading);
        // The second attempt is refused on the client, at once and with a reason, while the first
        // continues.
        Assert.False(requests.PublishPlanet(out string error));
        Assert.Contains("already publishing", error);
        bool isUploaded = false;
        // A single byte is enough, as only its turn matters: it has to wait for the image and then
        // succeed, not fail because another upload is running.
        DataUploadManager.UploadData([1], () => isUploaded = true, () => Assert.Fail("It has to wait."));
        run.Until(() => isUploaded && results.Count > 0);
        run.Settle();
        // Exactly one result: the refused attempt must not report anything through the event.
        Assert.Equal(["Successfully published planet"], results);
    }

    /// <summary>Builders waited 14 seconds for the image of their world, because it was sent in a hundred pieces.</summary>
    [Fact]
    public void Image_ServerIsFarAway_IsUploadedWithinSeconds()
    {
        LossyUdpProxy? connection = null;
        // Has to be set before joining, since the game asks for the address when it connects. The
        // part after the last colon is the port, so "host:5055" gives 5055, and the proxy's
        // address is returned instead.
        QBNetworkGame.Detour = server =>
            (connection = new(int.Parse(server.Split(':')[^1]), loss: 0, shortest: 50, longest: 60)).Address;
        try
        {
            run.Join("One", QBGameMode.Edit);
            bool isUploaded = false;
            DataUploadManager.UploadData(new byte[500_000], () => isUploaded = true);
            run.Until(() => isUploaded, seconds: 8);
        }
        finally
        {
            // The detour is static, so later tests would otherwise connect to a proxy that no
            // longer exists.
            QBNetworkGame.Detour = null;
            connection?.Dispose();
        }
    }

    /// <summary>
    /// Makes the room busy without waiting for it. The result of Ask is discarded, so the test goes
    /// on while the room sleeps, and whatever the client sends meanwhile is handled afterwards.
    /// </summary>
    void Stall()
    {
        var data = QBGameControllerBase.GameSessionData!;
        _ = run.Server.Rooms.Ask(new(run.Server.Profiles.FindOrCreate("One"), data.planetID, data.gameMode, ""), static _ =>
        {
            Thread.Sleep(7000);
            return 0;
        });
    }
}
