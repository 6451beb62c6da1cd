/*
 * Feeds server events to a joined game and checks what they change in the game, its objects and
 * the static managers. The constructor joins, waits for the leveling data and adds a group with
 * two gates, which the tests then refer to by id. Hear passes a code and its parameters to Handle,
 * which serialises them and calls the same listener method that receives network messages, and
 * then demands that no error was reported. Within a test the order of events matters, because
 * later ones build on the players, objects, links or items that earlier ones created.
 */
using System.Numerics;
using Pavuro.Client.Accessories;
using Pavuro.Client.GameModes;
using Pavuro.Client.Inventory;
using Pavuro.Client.Logic;
using Pavuro.Client.Onboarding;
using Pavuro.Client.Progression;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.Social;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Foundation;
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Client.Tests.Session;

/// <summary>
/// Sends each kind of event to the client, with the types that the server uses, and checks its effect. Uses edit mode, where all of them
/// can be received.
/// </summary>
public sealed class EventTest : IDisposable
{
    /// <summary>
    /// Other is the actor number of a second player, while the remaining three are ids of world
    /// objects, counted up from the first free one.
    /// </summary>
    const int Other = 77, Group = RunningGame.FreeIds, Gate = Group + 1, Second = Group + 2;

    /// <summary>
    /// For these codes the client must report an unknown event, and for the codes outside the list
    /// it must not. A code that gains a handler therefore has to leave this list, or the test
    /// fails.
    /// </summary>
    static readonly QBEventCodes[] heardByNobody =
    [
        QBEventCodes.NoCodeSet, QBEventCodes.UpdateNetworkInput, QBEventCodes.RegisterPrototype, QBEventCodes.UpdateTerrain,
        QBEventCodes.Clone,
        QBEventCodes.BlueprintCreationDone, QBEventCodes.SyncAvatarStatus, QBEventCodes.SwitchAvatar, QBEventCodes.StartRewardCountDown,
        QBEventCodes.RewardIsReady, QBEventCodes.NumberOfPendingRewards,
    ];

    /// <summary>
    /// xUnit creates a new instance of the class for each test case, so each one joins a game of
    /// its own and Dispose ends it.
    /// </summary>
    readonly RunningGame run = new();
    readonly QBNetworkGame game;

    public EventTest()
    {
        run.Join(mode: QBGameMode.Edit);
        run.Until(() => LevelingManager.IsInitialized);
        game = QBGameControllerBase.Game;
        // The group comes first because both gates name it as their parent. Events for the whole
        // hierarchy, such as LockHierarchy, reach the gates through it.
        run.Add<QBGroup>(Group).Initialize();
        run.Add<QBNegate>(Gate, WorldObjectType.Negate, Group).Initialize();
        run.Add<QBNegate>(Second, WorldObjectType.Negate, Group).Initialize();
        // TakeErrors also empties the list, so a test starts without errors from joining.
        Assert.Empty(run.TakeErrors());
    }

    public void Dispose() => run.Dispose();

    static int Self => QBGameControllerBase.LocalPlayer.ActorNr;

    /// <summary>
    /// The result is null for an id that isn't registered, which the tests use to check that an
    /// object is gone.
    /// </summary>
    static QBWorldObjectClient? Find(int id) => QBGameControllerBase.WOCM.GetWorldObjectClient(id);

    [Fact]
    public void ServerEvent_AnyCode_IsHandledUnlessListed()
    {
        foreach (var code in Enum.GetValues<QBEventCodes>())
        {
            // These would start another join.
            if (code is QBEventCodes.SetupUserPlayMode or QBEventCodes.SetupUserBuildMode or QBEventCodes.SetupUserAvatarEdit
                or QBEventCodes.GameSnapshotData)
                continue;
            // With an empty table a handler may well fail over a missing parameter. Hear leaves
            // such errors in the list, and the next statement looks only for the one that says the
            // code is unknown.
            Hear(code, []);
            // The code is part of both tuples so that a failure shows which one it was.
            Assert.Equal((code, heardByNobody.Contains(code)),
                (code, run.TakeErrors().Any(error => error.StartsWith($"Unknown event: {code}\n", StringComparison.Ordinal))));
        }
    }

    /// <summary>The play screens for playtests also exist in edit mode.</summary>
    [Fact]
    public void Notification_EditMode_IsShownOnce()
    {
        int heard = 0;
        NotificationController.On(NotificationType.SpinReady, _ => heard++);
        Hear(QBEventCodes.NotificationEvent, new() { { 199, NotificationType.SpinReady }, { 200, new ParameterTable() } });
        // Counting the calls also catches a notification that is passed on twice, which a simple
        // flag would hide.
        Assert.Equal(1, heard);
    }

    [Fact]
    public void WorldEvents_Received_ChangePlayersObjectsAndLinks()
    {
        Hear(QBEventCodes.Join, new()
        {
            { 11, 500 }, { 254, Other }, { 154, "de_DE" }, { 188, BuildTarget.Android }, { 89, (int)QBTeam.Red },
            { 224, JsonText.Of(new UserProfileData { UserName = "Other" }) },
        });
        // The new player is still pending here. Level and role arrive before SetActorReady, so the
        // values checked below must survive the time until the player is ready.
        Assert.Equal((1, 1), (game.Players.Count, game.QBPlayerContainer.PendingPlayersCount));
        Hear(QBEventCodes.LevelChanged, new() { { 254, Other }, { 169, 9 } });
        Hear(QBEventCodes.ReplicateSpawnRoleData,
            new() { { 254, Other }, { 245, """{"activeSpawnRole":12,"spawnRoleAvatarIds":[12]}""" } });
        Hear(QBEventCodes.SetActorReady, new() { { 254, Other } });
        Hear(QBEventCodes.PlayerPlanetRemote, new() { { 254, Other }, { 245, """{"highScoreGamePoints":40,"gamePassTier":2}""" } });
        Hear(QBEventCodes.SetTeam, new() { { 254, Other }, { 89, (int)QBTeam.Blue } });
        var other = game.QBPlayerContainer[Other];
        // Blue replaces the Red sent with the join, and the activeSpawnRole of 12 becomes the
        // player's WoId.
        Assert.Equal((9, 12, QBTeam.Blue, GamePassTier.Tier2),
            (other.Level, other.WoId, other.Team, other.PlayerPlanetDataRemote!.GamePassTier));

        // Partial events merge: after a and b are added and a is removed, b is left. Removal goes
        // by key alone, as the value sent for a is empty rather than 1. The full update below
        // replaces everything, so b disappears and only c remains.
        Hear(QBEventCodes.UpdateWorldObjectDataPartial, new() { { 22, Gate }, { 18, new DataDictionary { { "a", 1 }, { "b", 2 } } } });
        Hear(QBEventCodes.RemoveWorldObjectDataPartial, new() { { 22, Gate }, { 19, new DataDictionary { { "a", "" } } } });
        Assert.Equal(["b"], Find(Gate)!.Data!.Keys);
        Hear(QBEventCodes.UpdateWorldObjectData, new() { { 22, Gate }, { 18, new DataDictionary { { "c", true } } } });
        Assert.Equal(["c"], Find(Gate)!.Data!.Keys);
        Hear(QBEventCodes.UpdateWorldObjectRunTimeData, new() { { 254, Self }, { 22, -5 }, { 70, new DataDictionary() } });
        Hear(QBEventCodes.TransferOwnership, Posed(new(3, 4, 5), new() { { 84, true }, { 22, Gate }, { 20, Other } }));
        Assert.Equal((Other, new Vector3(3, 4, 5)), (Find(Gate)!.OwnerActorNr, Find(Gate)!.Position));
        // Hands the gate back to owner 0 without a pose, before the lock on the whole group is
        // tested.
        Hear(QBEventCodes.TransferOwnership, new() { { 84, false }, { 22, Gate }, { 20, 0 } });
        Hear(QBEventCodes.LockHierarchy, new() { { 22, Group }, { 20, Other } });
        // The event names only the group, so finding the new owner on a gate shows that the lock
        // extends to the children.
        Assert.Equal(Other, Find(Second)!.OwnerActorNr);

        Hear(QBEventCodes.AddLink, new() { { 57, Gate }, { 56, Second }, { 58, 900 } });
        // Link 900 leads from Gate to Second, so it is an output of the former and an input of the
        // latter. A link from Second back to Gate would close the circle, which ValidateLink must
        // detect.
        Assert.Equal(900, Assert.Single(Find(Second)!.InputLinkRefs).Id);
        Assert.Equal(LogicObjectManager.ValidateLinkStatus.LoopDetected, LogicObjectManager.ValidateLink(Second, Gate,
            QBGameControllerBase.WOCM, out _));

        // The copies and their link get consecutive ids, starting with the ones sent by the server.
        Hear(QBEventCodes.CloneTempWorldObjectWithOriginalReferenceEvent, Posed(new(9, 9, 9), new()
        {
            { 72, (int[])[Group, 2_000_000] }, { 20, 0 }, { 58, 950 }, { 92, 960 }, { 101, true }, { 128, 0 },
        }));
        // Only the copy remembers where it came from; the original group must stay unmarked.
        Assert.Equal((new Vector3(9, 9, 9), Group), (Find(2_000_000)!.Position, Find(2_000_000)!.RunTimeData["OriginalId"]));
        Assert.False(Find(Group)!.RunTimeData.ContainsKey("OriginalId"));
        // The group's copy is 2,000,000, so the gates become 2,000,001 and 2,000,002. The copied
        // link 950 must join these two, not lead back to the original Second.
        Assert.Equal((950, 2_000_002), (Find(2_000_001)!.OutputLinkRefs[0].Id, Find(2_000_001)!.OutputLinkRefs[0].InputWOID));

        Hear(QBEventCodes.RemoveLink, new() { { 58, 900 } });
        Assert.Empty(Find(Gate)!.OutputLinkRefs);
        // Gate moves into the copied group, so unregistering that group takes it away along with
        // the copied gate 2,000,001. Second stays, since it is still in the original group.
        Hear(QBEventCodes.TransferWorldObjectsToGroup, new() { { 22, 2_000_000 }, { 72, (int[])[Gate] } });
        Hear(QBEventCodes.UnregisterWorldObject, new() { { 22, 2_000_000 } });
        Assert.Equal((null, null, Second), (Find(2_000_001), Find(Gate), Find(Second)?.Id));
        Hear(QBEventCodes.Leave, new() { { 254, Other } });
        Assert.Single(game.Players);
    }

    [Fact]
    public void ScoreAndAccountEvents_Received_AreStored()
    {
        Hear(QBEventCodes.UpdateGameStat, Statistic(GameStatCounterType.Kill, 2, isIncrement: true));
        Hear(QBEventCodes.UpdateGameStat, Statistic(GameStatCounterType.Kill, 3, isIncrement: true));
        // Increments add up per player: 2 and 3 make 5.
        Assert.Equal(5, game.GameStatCounterManager.GetActorCount(GameStatCounterType.Kill, QBTeam.Red, Other));
        // Red has 3 in all, 3 of them from player 7.
        Hear(QBEventCodes.UpdateGameStatType,
            new() { { 158, (byte[])[1, 0, 0, 0, 1, 1, 0, 0, 0, 3, 0, 0, 0, 1, 0, 0, 0, 7, 0, 0, 0, 3] } });
        // The bulk event replaces the counts of its type instead of adding to them, so the 5 of
        // the other player are gone.
        Assert.Equal((3, 3, 0), (game.GameStatCounterManager.GetTeamCount(GameStatCounterType.Kill, QBTeam.Red),
            game.GameStatCounterManager.GetActorCount(GameStatCounterType.Kill, QBTeam.Red, 7),
            game.GameStatCounterManager.GetActorCount(GameStatCounterType.Kill, QBTeam.Red, Other)));
        Hear(QBEventCodes.UpdateGameStat, Statistic(GameStatCounterType.Flag, 9000, isIncrement: false));
        // Without the increment flag the value is set as it is. The team's kills, 3 a moment ago,
        // must read 0 afterwards.
        Assert.Equal((0, 9000), (game.GameStatCounterManager.GetTeamCount(GameStatCounterType.Kill, QBTeam.Red),
            game.GameStatCounterManager.GetTeamCount(GameStatCounterType.Flag, QBTeam.Red)));

        Hear(QBEventCodes.GetProfileMetaData, new()
        {
            { 208, true }, { 207, JsonText.Of(new ProfileMetaData { MS = 2 }) },
            { 245, """{"4":{"id":4,"slot":1,"highlightType":2,"payload":"{\"accessoryMetaDataId\":7}"}}""" }, { 196, true },
        });
        // One message feeds three places: the input settings, the highlights and the gold rewards.
        // The payload of the highlight is JSON inside a JSON string, so it has to be parsed a
        // second time to get accessory 7.
        Assert.Equal((2, 7, true), (QBInputWrapper.MouseSensitivityModifier,
            HighlightManager.Of<HighlightAccessory>(HighlightType.Accessory).Single().Target.AccessoryMetaDataId,
            QBGameControllerBase.GoldRewardManager.IsGoldRewardGame));
        // The gift for a level counts as new when the player reaches that level.
        var gift = new AccessoryData { MetaDataId = 7, IsAvailable = true, Level = 2 };
        QBGameControllerBase.LocalPlayer.Level = 1;
        Assert.Null(HighlightManager.Find(gift));
        QBGameControllerBase.LocalPlayer.Level = 2;
        // The result is the id of the highlight received above, found through its accessory 7,
        // which is also the gift's MetaDataId.
        Assert.Equal(4, HighlightManager.Find(gift));
        // The modifier is static and would otherwise stay at 2 for later tests.
        QBInputWrapper.MouseSensitivityModifier = 1;
        Assert.NotNull(FirstTimeEventManager.State);
        Hear(QBEventCodes.GetPublishedPlanetProfileData, new() { { 245, "" } });
        Hear(QBEventCodes.GetPublishedPlanetProfileData, new()
        {
            { 245,
                """{"playerPlanetData":{"playtime":"01:02:03"},"playerTierStateCalculator":{"progressionThresholds":{"Tier1":{"goldPriceRequirement":10}}}}""" },
        });
        // Tiers come in two forms: as a name where they are a dictionary key, like Tier1 here, and
        // as a number where they are a value, like gamePassTier in the next event.
        Assert.Equal((new TimeSpan(1, 2, 3), 10), (GamePassesManager.PlayerPlanetData!.Playtime,
            GamePassesManager.PlayerTierStateCalculator!.ProgressionThresholds[GamePassTier.Tier1].GoldPriceRequirement));
        Hear(QBEventCodes.PlayerPlanetData, new() { { 245, """{"highScoreGamePoints":7,"gamePassTier":1}""" } });
        // The same message must reach both the local player's remote data and the data held by
        // GamePassesManager.
        Assert.Equal((7, GamePassTier.Tier1),
            (QBGameControllerBase.LocalPlayer.PlayerPlanetDataRemote!.HighScoreGamePoints,
                GamePassesManager.PlayerPlanetData!.GamePassTier));
        Hear(QBEventCodes.GoldRewardedForLevel, new() { { 245, """{"levelGoldRewards":{"3":50}}""" } });
        Hear(QBEventCodes.NextLevelGoldReward, new() { { 245, """{"level":4,"goldReward":60}""" } });
        Assert.Equal((50, (4, 60)), (game.LevelRewardsManager.RewardsToShow[3], game.LevelRewardsManager.NextReward));
        Hear(QBEventCodes.XPReward, new() { { 220, 20 }, { 219, XPRewardType.RewardedAd }, { 85, 20 }, { 209, 0 } });
        var progress = QBGameControllerBase.LocalPlayer.XPProgressData!;
        Assert.Equal((20, 20), (progress.XP, progress.XPDelta));
        Hear(QBEventCodes.GetPavuroVat, new() { { 245, """{"regularUserVat":0.3,"subscribedUserVat":0.1}""" } });
        Hear(QBEventCodes.GetProjectEarnings, new() { { 245, """{"earningsReport":{"gameBoosterEarningsGold":{"x":5}}}""" } });
        Assert.Equal(5, GamePassesProjectEarningsManager.ProjectEarningReport!.EarningsReport.TotalEarningsGold());
    }

    [Fact]
    public void ItemAndFriendEvents_Received_FillTheirLists()
    {
        ParameterTable item = new()
        {
            { 112, 1 }, { 15, 2 }, { 10, "House" }, { 103, "" }, { 100, true }, { 75, 5 }, { 104, 0 }, { 102, 1 }, { 106, 0 },
            { 105, false }, { 11, (byte[])[] },
            { 137, false }, { 22, 3 },
        };
        // Unlike the item above, this one has true under 105 and nothing under 22, the slot, so
        // loading must cope without a slot.
        ParameterTable deleted = new()
        {
            { 112, 1 }, { 15, 2 }, { 10, "Ruin" }, { 103, "" }, { 100, true }, { 75, 5 }, { 104, 0 }, { 102, 1 }, { 106, 0 },
            { 105, true }, { 137, false },
        };
        Hear(QBEventCodes.GetItemInventory, new() { { 245, new OrderedDictionary<int, object> { { 40, item }, { 41, deleted } } } });
        var inventory = QBGameControllerBase.EditModeUI!.PlayerInventoryRepository!;
        Assert.Equal(3, Assert.Single(inventory.GetItemsInCategory(InventoryCategoryType.CubeModels),
            item => item.Name == "House").SlotPosition);
        // An item with that mark can be added again, although the inventory data lists it.
        Assert.True(game.ItemBusinessLogic.CanAddItemToInventory(41));
        Hear(QBEventCodes.RemoveItemFromInventory, new() { { 40, 40 } });
        Assert.DoesNotContain(inventory.GetItemsInCategory(InventoryCategoryType.CubeModels), item => item.Name == "House");

        Hear(QBEventCodes.GetItemShopInventory,
            new() { { 245, new OrderedDictionary<int, object> { { 50, ForSale(7) }, { 51, ForSale(3) } } }, { 7, true } });
        // The slots stay as sent after the first message. Only the second one, empty and with
        // false under 7, moves them from 7 and 3 to 6 and 4, and their order is kept.
        Assert.Equal([7, 3], Slots());
        Hear(QBEventCodes.GetItemShopInventory, new() { { 245, new OrderedDictionary<int, object>() }, { 7, false } });
        // The items that the server really offers are between them.
        Assert.Equal([6, 4], Slots());
        Hear(QBEventCodes.LargeDBQueryAvatarShopInventory, new()
        {
            { 245, new OrderedDictionary<int, object> { { 9, new ParameterTable { { 89, (byte[])[] }, { 75, 5 }, { 98, 0 } } } } },
        });
        // No name is sent for avatars, so it is made from the key 9.
        Assert.Equal("Avatar 9", Assert.Single(game.AvatarShopRepository.Items).Name);

        int self = QBGameControllerBase.LocalPlayer.ProfileID;
        Hear(QBEventCodes.RequestFriends, new()
        {
            { 51, new OrderedDictionary<int, object> { { 1, new ParameterTable { { 0, self }, { 26, 500 }, { 28, 2 } } },
                { 3, new ParameterTable { { 0, 700 }, { 26, self }, { 28, 2 } } } } },
        });
        // The player can be on either side of a friendship: under 0 in the first row and under 26
        // in the second. The list must show the other side each time, 500 and then 700.
        Assert.Equal([500, 700], game.Friends.Friends.Values.Select(friend => friend.ProfileID));
        Hear(QBEventCodes.FriendRequest, new() { { 52, 2 }, { 11, 600 }, { 53, self } });
        Assert.Equal((true, false, 600), (game.Friends.IsFriend(500), game.Friends.IsFriend(600), game.Friends.PendingProfileIds[0]));
        // Updates refer to a friendship by its number under 52. Accepting 2 turns the pending 600
        // into a friend, and deleting 1 removes 500, even though that message carries the player's
        // own profile id.
        Hear(QBEventCodes.FriendUpdate, new() { { 52, 2 }, { 11, 600 }, { 54, (int)FriendStatus.Accepted } });
        Hear(QBEventCodes.FriendUpdate, new() { { 52, 1 }, { 11, self }, { 54, (int)FriendStatus.Deleted } });
        Assert.Equal((false, true, 0), (game.Friends.IsFriend(500), game.Friends.IsFriend(600), game.Friends.PendingProfileIds.Count));

        static ParameterTable ForSale(int slot) => new()
        {
            { 112, 5 }, { 15, 2 }, { 10, "Tower" }, { 103, "" }, { 11, (byte[])[] }, { 100, false }, { 75, 5 }, { 98, slot },
        };
        // The category can hold other models too, so only those named Tower are compared.
        static int[] Slots() =>
            [.. QBGameControllerBase.EditModeUI!.ClientShopRepository!.GetItemsInCategory(InventoryCategoryType.PremiumModels)
            .Where(item => item.Name == "Tower").Select(item => item.SlotPosition)];
    }

    [Fact]
    public void QueryResponse_SentInChunks_IsAssembled()
    {
        var received = new List<(byte[] Data, int Actor)>();
        var catalogs = new List<string>();
        game.ReceivedItemFromQuery += (_, item) => received.Add((item.PavuroData.ToArray(), item.InstigatorActorNumber));
        game.ReceivedAccessoryData += catalogs.Add;
        // Chunks are collected per query number. Query 5 gets 1 and 2, query 6 comes in between
        // with 9, and the 3 completes query 5 as 1, 2, 3. Query 6 never gets a last chunk;
        // GameQueryReady finishes it instead.
        Hear(QBEventCodes.PendingByteDataBatch, Batch([1, 2], QueryType.Item, 5, more: true));
        Hear(QBEventCodes.GetGameBatch, Batch([9], QueryType.Item, 6, more: true));
        Hear(QBEventCodes.PendingByteDataBatch, Batch([3], QueryType.Item, 5, more: false));
        Hear(QBEventCodes.GameQueryReady, new() { { 99, 6 } });
        // Query numbers can be reused.
        Hear(QBEventCodes.PendingByteDataBatch, Batch([4], QueryType.Item, 5, more: false));
        // Results come in the order of completion. The last one is 4 alone, so the bytes of query
        // 5 must be dropped once they have been delivered.
        Assert.Equal([(byte[])[1, 2, 3], [9], [4]], received.Select(item => item.Data));
        Assert.Equal(Self, received[0].Actor);
        // Without a query number or a flag for more chunks, a message is complete in itself. The
        // query type decides which event is raised, and the bytes are read as UTF-8, which the ü
        // would reveal.
        Hear(QBEventCodes.PendingByteDataBatch, new() { { 245, "Hüte"u8.ToArray() }, { 254, Self }, { 133, QueryType.AccessoryUserData } });
        Assert.Equal(["Hüte"], catalogs);
    }

    [Fact]
    public void InvalidEvent_Received_AffectsOnlyThisMessage()
    {
        // Handle is used directly because errors are expected. The level is a byte here instead of
        // the int that the handler accepts, so the message fails. Each check takes exactly one
        // error and leaves the list empty for the next.
        Handle(QBEventCodes.LevelChanged, new() { { 254, Self }, { 169, (byte)9 } });
        Assert.Contains("EventFailed Code: LevelChanged", Assert.Single(run.TakeErrors()));
        // The other player has not joined in this test.
        Handle(QBEventCodes.Leave, new() { { 254, Other } });
        Assert.Contains("Player not contained", Assert.Single(run.TakeErrors()));
        Handle(QBEventCodes.Leave, new() { { 254, Self } });
        Assert.Contains("Local player leave event", Assert.Single(run.TakeErrors()));
        Handle(QBEventCodes.RemoveLink, new() { { 58, 12345 } });
        Assert.Contains("link not registered", Assert.Single(run.TakeErrors()));

        int heard = 0;
        game.SubscribeToEvent<XpRewardedAdReady>(OnReady);
        game.SubscribeToEvent<XpRewardedAdReady>(OnReady);
        Hear(QBEventCodes.XPRewardedAdReady, []);
        game.UnSubscribeToEvent<XpRewardedAdReady>(OnReady);
        Hear(QBEventCodes.XPRewardedAdReady, []);
        // Subscribing twice counts twice, and unsubscribing removes just one of the two: 2 calls
        // for the first event and 1 for the second make 3.
        Assert.Equal(3, heard);
        Assert.Throws<ArgumentException>(() => game.SubscribeToEvent<PlayerJoined>(_ => { }));

        // A named function, because unsubscribing needs a delegate equal to the subscribed one,
        // and two separate lambdas would not be equal.
        void OnReady(XpRewardedAdReady ready) => heard++;
    }

    static ParameterTable Batch(byte[] data, QueryType type, int query, bool more) =>
        new() { { 245, data }, { 254, Self }, { 133, type }, { 99, query }, { 100, more } };

    static ParameterTable Statistic(GameStatCounterType type, int value, bool isIncrement) => new()
    {
        { 254, Other }, { 89, (int)QBTeam.Red }, { 159, type }, { 160, value }, { 161, -1 }, { 162, true }, { 163, isIncrement },
    };

    /// <summary>
    /// Adds the pose to the given table and returns that same table. The position goes under 24 to
    /// 26 and the values 0, 0, 0, 1 under 27 to 30, so (3, 4, 5) puts 3 under 24.
    /// </summary>
    static ParameterTable Posed(Vector3 position, ParameterTable parameters)
    {
        float[] pose = [position.X, position.Y, position.Z, 0, 0, 0, 1];
        for (int i = 0; i < pose.Length; i++)
            parameters.Add((byte)(24 + i), pose[i]);
        return parameters;
    }

    /// <summary>
    /// Writing the parameters to bytes first means that the client reads them as it would from the
    /// network, so the exact type of each value matters. The first two bytes are cut off because
    /// OnEvent gets the code separately.
    /// </summary>
    void Handle(QBEventCodes code, ParameterTable parameters) =>
        ((IPeerListener)game).OnEvent((byte)code, new(new MessageWriter().Event((byte)code, parameters)[2..]));

    /// <summary>Handles an event that must not cause errors.</summary>
    void Hear(QBEventCodes code, ParameterTable parameters)
    {
        Handle(code, parameters);
        // Taking the errors would also remove them, so after an empty table they are left for the
        // caller to examine.
        if (parameters.Count > 0)
            Assert.Empty(run.TakeErrors());
    }
}
