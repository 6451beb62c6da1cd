/*
 * Sends the client's requests through a running, joined game and feeds hand-made responses into
 * it, then checks what comes of them. xUnit builds a new instance for each test, so the
 * constructor gives every test its own joined run, which Dispose ends. Tests that need the
 * server's answer send a request, pump the run with Until until the expected change shows, and
 * only then assert. Refusals made by the client itself are checked at once, without waiting.
 * Errors gather in the run, and TakeErrors hands them over and clears them, so each check covers
 * just the steps since the last one.
 */
using System.Collections.Concurrent;
using System.Numerics;
using Pavuro.Client.Accessories;
using Pavuro.Client.Editor;
using Pavuro.Client.GameModes;
using Pavuro.Client.Goals;
using Pavuro.Client.Inventory;
using Pavuro.Client.Items;
using Pavuro.Client.Logic;
using Pavuro.Client.Onboarding;
using Pavuro.Client.Progression;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.Social;
using Pavuro.Client.ThemeScreens;
using Pavuro.Client.UI;
using Pavuro.Client.Vehicles;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Client.Tests.Session;

/// <summary>The client's requests, and how it handles the responses.</summary>
public sealed class RequestTest : IDisposable
{
    /// <summary>
    /// A concurrent queue, so the run may log from any thread while the test goes on.
    /// </summary>
    readonly ConcurrentQueue<string> serverLog = [];
    readonly RunningGame run;
    readonly QBNetworkGame game;
    readonly QBNetworkGame.OperationRequests requests;
    readonly int root;

    /// <summary>
    /// The static game objects are read only after Join, so the cached fields belong to the session
    /// this test has joined.
    /// </summary>
    public RequestTest()
    {
        run = new(options => options.Log = serverLog.Enqueue);
        run.Join(mode: QBGameMode.Edit);
        game = QBGameControllerBase.Game;
        requests = QBGameControllerBase.OperationRequests;
        root = QBGameControllerBase.WOCM.RootGroup.Id;
    }

    public void Dispose() => run.Dispose();

    /// <summary>
    /// Checks that the requests can be read, not that they are granted: the server may turn one
    /// down for other reasons without failing the test.
    /// </summary>
    [Fact]
    public void Request_AnyKind_IsUnderstoodByServer()
    {
        int group = CreateGroup();
        var seat = SceneObject.Create("Seat").Add<VehicleSeatBase>();
        DataDictionary data = new() { { "Blue", "here" } };
        // Building the array sends nothing. Each entry is a delegate that runs in the loop below,
        // in the order listed, and most act on the one group created above. The unregister request
        // has to stay last, since the entries before it name that group and its removal ends the
        // wait.
        Action[] all =
        [
            () => requests.UpdateWorldObject(group, Vector3.One, QuaternionCompression.ToBytes(Quaternion.Identity),
                TransformPackageType.Stop),
            () => requests.UpdateWorldObjectDataPartial(group, data), () => requests.RemoveWorldObjectDataPartial(group, "Blue"),
            () => requests.UpdateWorldObjectRunTimeData(group, data),
            () => requests.WorldObjectRPC(group,
                new Dictionary<byte, object?> { [0] = new InteractionData(InteractionPackageType.ImpulseGunHit, Vector3.One)
                    .ToByteArray() }),
            () => requests.LockHierarchy(group, true), () => requests.LockHierarchy(group, false),
            () => requests.TransferOwnership(group, game.LocalPlayer.ActorNr), () => requests.TransferOwnership(group, 0, seat.Transform),
            () => requests.CloneWorldObjectTree(group, false, false, true),
            () => requests.CloneWorldObjectTreeWithPosition(group, Vector3.One, Quaternion.Identity, false, false, true, true),
            () => requests.CloneTempWorldObjectWithOriginalReference(group, Vector3.One, Quaternion.Identity),
            () => requests.AddItemToWorld(1, root, Vector3.One, Quaternion.Identity, true, false, false),
            () => requests.RequestWoUniquePrototype(group), () => requests.RequestResetTerrain(), () => requests.ResetLogicChunk(group),
            () => requests.TriggerBoxEnter(group, group), () => requests.TriggerBoxExit(group, group),
            () => requests.LogicActivateRequest(group, true),
            () => requests.AddWorldObjectToInventory(group), () => requests.UpdateInventorySlots(new Dictionary<int, int> { [1] = 2 }),
            () => requests.RequestAddItemToMarketPlace(1, "House", ""), () => requests.Purchase(new(QBProductType.MaterialUnlock, new(Material: 3))),
            () => requests.Purchase(new(QBProductType.Theme, new(Number: 1, Settings: data))),
            () => requests.Purchase(new(QBProductType.GamePassTier, new(Choice: (int)GamePassTier.Tier1))),
            () => requests.Purchase(new(QBProductType.GameBooster, new(Choice: "speed"))),
            requests.RequestUpdateGoldResponse,
            () => requests.SetActiveAvatar(1), () => requests.SetAvatarAccessorySlot(group, 1, 0, 1),
            () => requests.UnEquipAccessory(group, AccessorySlotType.Head),
            requests.RequestAccessoryData, () => requests.AttachWorldObjectToSeat(group, group, seat),
            () => requests.SpawnVehicleWithDriver(group, group, seat),
            () => requests.DetachWorldObjectFromVehicle(group), () => requests.UpdateLineOfFire(group, Vector3.UnitX, Vector3.One),
            () => requests.SetTeam(QBTeam.Blue), () => requests.ReachGoal(group, group), () => requests.ReportCaptureFlag(group, group),
            () => requests.ReportReachedTimeAttackFlag(5, group, group),
            () => requests.LocalPlayerLevelChanged(1), requests.JoinNotification, () => requests.ClaimRewardedAdXP(true),
            requests.GetHighScoreList,
            () => requests.SetTier(GamePassTier.Tier0), () => requests.CreateSpawnRole(group),
            () => requests.SetSpawnRoleBody(group, 1), requests.GetAvatarBodies,
            () => requests.PostGameMsg(QBGameMsgType.AvatarKilled, GameMessages.MakePlayerKilledMessage(game.LocalPlayer.ActorNr,
                game.LocalPlayer.ActorNr, PlayerKilledByType.Impact)),
            () => requests.PostChatMsg("Hi", QBGameMsgType.Chat), () => requests.SetSayChatBubbleVisible(true),
            () => requests.RequestFriendShipByID(500, out _), () => requests.RequestAcceptFriendShip(1), () => requests.Ban(2, 500, "Rude"),
            () => requests.RevokeEditRights(500), () => requests.SetFirstTimeEvent(FirstTimeEvent.PM_LobbyState),
            () => requests.SetHighlightToSeen(1),
            requests.GetThemesData, () => requests.SetMouseSensitivity(1),
            () => requests.IncrementStatRequest(IncrementStatRequestType.FPS, 60),
            () => requests.UnregisterWorldObject(group),
        ];
        foreach (var request in all)
            request();
        // Without this wait the server log could be searched before the server had worked through
        // the requests, and the test would pass on an empty log.
        run.Until(() => QBGameControllerBase.WOCM.GetWorldObjectClient(group) is null);

        // Only these two phrases count as a misunderstanding; other log lines are let through. The
        // client's errors below are filtered the same way, by failed responses and failed events.
        string[] misunderstood =
            [.. serverLog.Where(line => line.Contains("is invalid", StringComparison.Ordinal)
                || line.Contains(" failed. ", StringComparison.Ordinal))];
        Assert.Empty(misunderstood);
        Assert.DoesNotContain(run.TakeErrors(),
            error => error.Contains("OperationResponse failed", StringComparison.Ordinal)
                || error.Contains("EventFailed", StringComparison.Ordinal));
    }

    [Fact]
    public void ObjectSetting_GivenPath_ChangesNestedValue()
    {
        int group = CreateGroup();
        var wo = QBGameControllerBase.WOCM.GetWorldObjectClient(group)!;
        // Leading, doubled and trailing separators add no levels: this path sets MaxHealth to 3
        // inside AvatarSettings, just as the plain form used for the removal below would address
        // it.
        requests.UpdateWorldObjectDataPartial(group, @"\AvatarSettings\\MaxHealth\", 3);
        run.Until(() => wo.Data!.ContainsKey("AvatarSettings"));
        Assert.Equal(3, ((DataDictionary)wo.Data!["AvatarSettings"]!)["MaxHealth"]);
        // Removing the leaf leaves its parent in place, so the wait is for an empty AvatarSettings
        // dictionary and not for a missing key.
        requests.RemoveWorldObjectDataPartial(group, @"AvatarSettings\MaxHealth");
        run.Until(() => ((DataDictionary)wo.Data["AvatarSettings"]!).Count == 0);
        // A lone separator names no key at all. The client reports this itself, so the error is
        // there without waiting.
        requests.UpdateWorldObjectDataPartial(group, @"\", 3);
        Assert.Contains("empty path", Assert.Single(run.TakeErrors()));
    }

    [Fact]
    public void Request_Impossible_IsNotSent()
    {
        int outer = CreateGroup(), inner = CreateGroup();
        requests.TransferWorldObjectsToGroup(outer, [inner]);
        // The client must already know that inner sits in outer; only then does the opposite
        // transfer close a cycle that it can refuse.
        run.Until(() => QBGameControllerBase.WOCM.GetWorldObjectClient(inner)!.GroupId == outer);
        requests.TransferWorldObjectsToGroup(inner, [outer]);
        Assert.Contains("to itself", Assert.Single(run.TakeErrors()));
        // A group has no connector, so it can't serve as a link's input. This refusal gives both a
        // false result and an error.
        Assert.False(requests.AddLink(new(-1, outer, outer, false)));
        Assert.Contains("InputObjectDoesNotHaveConnector", Assert.Single(run.TakeErrors()));
        // A NaN coordinate is refused by an exception, unlike the cases around it, which log an
        // error or return false.
        Assert.Throws<InvalidFloatException>(() =>
            requests.CloneTempWorldObjectWithOriginalReference(outer, new(float.NaN), Quaternion.Identity));
        Assert.False(requests.RequestFriendShipByID(game.LocalPlayer.ProfileID, out string error));
        Assert.Equal("Can't request friendship from yourself!", error);
    }

    /// <summary>The first time with an image, which is rendered and uploaded in chunks before the request.</summary>
    [Fact]
    public void World_Published_ReportsSuccess()
    {
        var told = new List<string>();
        game.OnPublishedPlanet += told.Add;
        Assert.True(requests.PublishPlanet(out string error), error);
        // Has to follow the first call directly: pumping the run in between could let that publish
        // finish, and this one would then be accepted.
        Assert.False(requests.PublishPlanet(out error));
        Assert.Equal("You are already publishing planet, please wait.", error);
        run.Until(() => told.Count == 1);
        Assert.Equal(("Successfully published planet", true, false),
            (told[0], game.IsPublished, requests.IsOperationPending(QBOperationCodes.PublishPlanet)));
        // Also clears the way for the check at the end, which expects exactly one error from the
        // second publish.
        Assert.Empty(run.TakeErrors());
        // The player's token isn't sent over unencrypted connections.
        QBGameControllerBase.GameSessionData!.gamePublishedURL = "http://example.invalid/published";
        // True means only that publishing has begun. The failure comes later, as a logged error,
        // and the event is raised for it too, which is why the count reaches 2.
        Assert.True(requests.PublishPlanet(out _));
        run.Until(() => told.Count == 2);
        Assert.Contains("must use HTTPS", Assert.Single(run.TakeErrors()));
    }

    [Fact]
    public void Response_Received_ReachesItsHandler()
    {
        int gold = 0;
        game.LocalPlayer.OnGoldAmountChange += () => gold = game.LocalPlayer.UserProfileData.Gold;
        var answers = new List<(int Code, bool HasData)>();
        game.PurchaseProductResponseHandler += (code, data) => answers.Add((code, data is not null));
        // The first answer has code 0 and carries 95, so the handler gets data and gold becomes
        // 70. The second has code 1 and lacks 95, so the handler gets null, and its 5 leaves gold
        // at 70.
        Answer(QBOperationCodes.PurchaseProduct, 0, new() { { 95, new ParameterTable() }, { 130, 70 } });
        Answer(QBOperationCodes.PurchaseProduct, 1, new() { { 130, 5 } });
        Assert.Equal([(0, true), (1, false)], answers);
        Assert.Equal(70, gold);
        // A gold update without an amount must pass without an error, which the empty error check
        // further down confirms. The next one carries 80 and raises the change event.
        Answer(QBOperationCodes.UpdateGold, 0, []);
        Answer(QBOperationCodes.UpdateGold, 0, new() { { 130, 80 } });
        Assert.Equal(80, gold);

        var texts = new List<object?>();
        QBGameControllerBase.OnReceivedGameMsg += Collect;
        // Three result codes go in but a single message may come out, so two of them must stay
        // silent.
        foreach (short code in (short[])[0, -4, -9])
            Answer(QBOperationCodes.RequestFriendshipByProfileID, code, []);
        // The event is static and would keep this handler beyond the test if it were not removed.
        QBGameControllerBase.OnReceivedGameMsg -= Collect;
        Assert.Equal(["You are already friends with that user"], texts);
        Assert.Empty(run.TakeErrors());

        // An incomplete response is lost, without any other effect.
        Answer(QBOperationCodes.PurchaseProduct, 0, []);
        // The handler's failure does not reach the caller of Answer; it ends up as one error that
        // names the operation.
        Assert.Contains("OperationResponse failed. OperationCode: PurchaseProduct", Assert.Single(run.TakeErrors()));

        void Collect(QBGameMsgType type, IDictionary<byte, object?> message) => texts.Add(message[GameMessages.Text]);
    }

    /// <summary>
    /// Plays the server's part: encodes a response, drops the first four bytes of the message and
    /// hands the rest straight to the game's listener. Nothing crosses the network and the call is
    /// synchronous, so callers can assert right after it.
    /// </summary>
    void Answer(QBOperationCodes operation, short code, ParameterTable parameters) =>
        ((IPeerListener)game).OnOperationResponse((byte)operation, code,
            new(new MessageWriter().Response((byte)operation, code, parameters)[4..]));

    /// <summary>
    /// Creates a group under the root and returns its id once the world reports it built. The id
    /// comes from whichever build is announced while Note is subscribed, so no other creation may
    /// be under way. Calls made one after the other are fine, as each waits for its own result.
    /// </summary>
    int CreateGroup()
    {
        int created = -1;
        // Subscribed before the request goes out, so the announcement can't be missed; -1 marks
        // that none has come yet.
        game.World.InitializedGameQueryData += Note;
        requests.RequestBuiltInItem(BuiltInItem.Group, root, new(), Vector3.One, Quaternion.Identity, Vector3.One, localOwner: false,
            transferOwnershipToServerOnLeave: true);
        run.Until(() => created != -1);
        game.World.InitializedGameQueryData -= Note;
        return created;

        void Note(object? sender, InitializedGameQueryDataEventArgs built) => created = built.RootWO!.Id;
    }
}
