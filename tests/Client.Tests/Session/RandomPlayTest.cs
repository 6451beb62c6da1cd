/*
 * Plays a random game on a real server with one full client, "One", and three simulated guests.
 * The constructor derives the world, the server's options and the delays from the seed. The test
 * joins everybody and then repeats three phases: a stretch of random actions through the two Play
 * methods, Pause, which lets outstanding messages arrive, and Check, which compares client and
 * server, may begin a round, and lets the player rejoin. Wait runs the frames and services the
 * guests between actions. The random source, the notes, the faults and the last goal are shared by
 * all players.
 */
using System.Collections.Concurrent;
using System.Diagnostics;
using System.Numerics;
using Pavuro.Client.Avatars;
using Pavuro.Client.Flow;
using Pavuro.Client.GameModes;
using Pavuro.Client.Goals;
using Pavuro.Client.Inventory;
using Pavuro.Client.Items;
using Pavuro.Client.Logic;
using Pavuro.Client.Progression;
using Pavuro.Client.Roles;
using Pavuro.Client.RoleScreens;
using Pavuro.Client.Session;
using Pavuro.Client.Social;
using Pavuro.Client.Tests.World;
using Pavuro.Client.UI;
using Pavuro.Client.Vehicles;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Model;
using Pavuro.Network;
using Pavuro.Server;
using Pavuro.Server.Tests;

namespace Pavuro.Client.Tests.Session;

/// <summary>
/// A player with a slow connection and three simulated ones do everything that players can do, in random order. Now and then, a connection
/// fails for a few seconds. After each stretch everybody pauses, and must see the same. Set PAVURO_SEED and PAVURO_SECONDS to search for
/// faults.
/// </summary>
public sealed class RandomPlayTest : IDisposable
{
    /// <summary>Minimum number of actions between two pauses.</summary>
    const int ActionsPerStretch = 15;

    /// <summary>Classes and vehicles.</summary>
    const int MaxNewObjects = 100;

    /// <summary>In meters.</summary>
    const float MaxDistanceFromStart = 5;

    /// <summary>For players who rejoin, their best time from earlier rounds counts again.</summary>
    const GameStatCounterType Recalled = GameStatCounterType.Flag;

    /// <summary>
    /// The seed selects one of them, how fast the connection and the computer are, and whether the server checks for cheats.
    /// </summary>
    static readonly Func<Server.World>[] worlds = [Showroom.Create, CreateSmallArena, TestArenas.All["pitch-crown"],
        TestArenas.All["pitch-tiers"], TestArenas.All["pitch-time"], TestArenas.All["pitch-runs"]];

    readonly int seed = int.Parse(Environment.GetEnvironmentVariable("PAVURO_SEED") ?? "1");
    /// <summary>
    /// With the default of 0, the test plays a single stretch. Otherwise new stretches begin until
    /// this time is over, and the last one is still finished.
    /// </summary>
    readonly int seconds = int.Parse(Environment.GetEnvironmentVariable("PAVURO_SECONDS") ?? "0");
    /// <summary>
    /// Filled by the server's log callback and by CheckStart. Entries stay in the queue until the
    /// next Check fails with them, because neither source could fail the test directly.
    /// </summary>
    readonly ConcurrentQueue<string> faults = new();
    readonly ConcurrentQueue<string> actions = new();
    readonly List<Guest> guests = [];
    readonly GrowthCheck growth = new();
    /// <summary>
    /// Source of all choices. A seed repeats the setup, but later choices also depend on the state
    /// of the game and on real time, so two runs with one seed can differ.
    /// </summary>
    readonly Random random;
    readonly RunningGame run;
    readonly LossyUdpProxy connection;

    /// <summary>In milliseconds.</summary>
    readonly int frameTime = 8;

    /// <summary>
    /// The step counts the actions of all stretches, and marks notes and failures with their place
    /// in the run. The last goal is the id of the object that any of the players chose last, or 0
    /// if there was none.
    /// </summary>
    int step, lastGoal;

    /// <summary>The frame in which the test last moved the player.</summary>
    int movedIn;

    /// <summary>
    /// The number of objects after the rejoin in the first complete check, as a base for the later
    /// ones; null until then.
    /// </summary>
    int? objectCount;

    /// <summary>Whether players who join now get a new version of the world.</summary>
    bool isRepublished;

    /// <summary>A simulated player.</summary>
    sealed record Guest(string Name, string Package, SimulatedClient Client, LossyUdpProxy Connection) : IDisposable
    {
        /// <summary>The current avatar.</summary>
        public int Figure { get; set; } = Client.AvatarId;

        /// <summary>
        /// What the test last told the server that this player holds. It decides whether the player
        /// can hit something, and how hard.
        /// </summary>
        public AvatarItemType Item { get; set; } = AvatarItemType.Hand;

        /// <summary>The avatar or vehicle that the player moved last, and where to.</summary>
        public (int Object, Vector3 Place)? Moved { get; set; }

        /// <summary>
        /// The client goes first, so that its proxy can still forward what it sends while closing.
        /// </summary>
        public void Dispose()
        {
            Client.Dispose();
            Connection.Dispose();
        }
    }

    /// <summary>
    /// The seed must not be negative, as its remainder is an index. Seed 1 takes the small arena,
    /// checks for cheats and uses the usual delays. Seed 8 takes the third world (8 % 6 = 2), skips
    /// the checks because it is even, and has a slow connection (8 / 6 = 1). Seed 14 takes the same
    /// world, but has slow frames instead (14 / 6 = 2).
    /// </summary>
    public RandomPlayTest()
    {
        random = new(seed);
        run = new(options =>
        {
            options.SampleWorld = worlds[seed % worlds.Length];
            options.SkipsCheatChecks = seed % 2 == 0;
            options.Log = line =>
            {
                if (line.StartsWith("One"))
                    Note("The server", $"logs: {line}");
                // "failed" and "Exception" count in any line, but "Didn't die" only in those that
                // start with "One", as && binds more tightly than ||. Guests report deaths without
                // having lost their health.
                if (line.Contains("failed") || line.Contains("Exception") || line.StartsWith("One") && line.Contains("Didn't die"))
                    faults.Enqueue(line);
            };
        });
        // With a third of all seeds, the player is far from the server, and with another third, the computer is slow.
        var (shortest, longest) = (40, 120);
        if (seed / worlds.Length % 3 == 1)
            (shortest, longest) = (130, 170);
        else if (seed / worlds.Length % 3 == 2)
            frameTime = 200;
        connection = Connect(loss: 0.03, shortest, longest);
        // Leads the real client through the lossy proxy instead of straight to the server. This is
        // static, so Dispose has to reset it.
        QBNetworkGame.Detour = _ => connection.Address;
    }

    static QBWorldObjectClientManagerNetwork Registry => QBGameControllerBase.WOCM;

    static QBNetworkGame.OperationRequests Requests => QBGameControllerBase.OperationRequests;

    /// <summary>
    /// Looked up on each use, because taking another role gives the player another avatar. It must
    /// not be used before the avatar exists in the registry.
    /// </summary>
    static QBAvatarLocal Avatar => (QBAvatarLocal)Registry.GetWorldObjectClient(QBGameControllerBase.LocalPlayer.WoId)!;

    /// <summary>The vehicle that the player drives, if any.</summary>
    static QBVehicleBase? Driven => Avatar.Group is QBVehicleBase vehicle && vehicle.SceneObject.Get<VehicleMotorBase>() is not null
        ? vehicle : null;

    /// <summary>
    /// Whether keys reach the avatar: the menu and all windows are closed, no run against time is
    /// being summed up, and the avatar is alive and in the game.
    /// </summary>
    static bool IsPlaying => QBGameControllerBase.PlayModeUI is { InLobbyState: false } && Avatar.IsInMode(SpawnRoleModeType.Playing)
        && !QBGameControllerBase.FlagDebriefingControl.IsInFlagDebriefing && !Windows.Any();

    /// <summary>
    /// The first two entries of the stack don't count as windows, so an empty result means that
    /// nothing is open on top of them.
    /// </summary>
    static IEnumerable<string> Windows => Scenes.FindFirst<UIStack>()!.Names.Skip(2);

    public void Dispose()
    {
        // The guests and the client leave while the server and the proxy still exist; the proxy
        // goes last. Input and Detour are static, and would otherwise carry over into the next
        // test.
        guests.ForEach(guest => guest.Dispose());
        Input.Reset();
        run.Dispose();
        QBNetworkGame.Detour = null;
        connection.Dispose();
    }

    /// <summary>
    /// The first stretch has 15 actions, and later ones have 15 to 105. One in 25 actions is
    /// preceded by an outage, and half of them belong to the real player. The pause after each
    /// action is 0 to 90 ms, so that actions of several players often overlap on the way to the
    /// server.
    /// </summary>
    [Fact]
    public void Players_DoEverythingRandomly_SeeTheSame()
    {
        Join();
        foreach (string name in (string[])["Two", "Three", "Four"])
            guests.Add(Join(name));
        // The condition on the stretch comes first, so that there is one stretch even if the time
        // is 0.
        for (long end = Environment.TickCount64 + 1000 * seconds, stretch = 0; stretch < 1 || Environment.TickCount64 < end; stretch++)
        {
            // Players spend most of their time outside the menus.
            if (random.Next(4) > 0)
                QBGameControllerBase.PlayModeUI!.InLobbyState = false;
            for (int left = ActionsPerStretch * (stretch == 0 ? 1 : random.Next(1, 8)); left > 0; left--, step++)
            {
                if (random.Next(25) == 0)
                    Interrupt();
                if (random.Next(2) == 0)
                    Play();
                else
                    Play(Any<Guest>([.. guests]));
                Wait(0.01 * random.Next(10));
            }
            Pause();
            Check();
        }
    }

    /// <summary>There are so few objects that players often use the same ones. Most rounds end without a winner.</summary>
    static Server.World CreateSmallArena()
    {
        var world = SmallIsland.Create();
        // Eight objects in a row, 4 m apart, from x = -14 for the first to x = 14 for the last.
        foreach (var (i, type) in ((WorldObjectType[])[WorldObjectType.CollectibleItem, WorldObjectType.CollectibleItem,
            WorldObjectType.CollectibleItem, WorldObjectType.GamePoint, WorldObjectType.PressurePlate, WorldObjectType.HamsterWheel,
            WorldObjectType.AvatarSpawnRoleCreator, WorldObjectType.PickupItemSpawner]).Index())
            world.CreateWithParts(ObjectKinds.Of(type), world.Root.Id, new(4 * i - 14, 7, 8), part => ItemModels.Of(world, part));
        RoleBodies.CreateRole(world, new(0, 7, -12), Quaternion.Identity, QBTeam.None, body: 2, GamePassTier.Tier1);
        StandardItems.Of(QBWorldObjectDocumentationType.Hovercraft).Build(world).Position = new(-8, 7, -8);
        StandardItems.Of(QBWorldObjectDocumentationType.SmallJetpack).Build(world).Position = new(8, 7, -8);
        return world;
    }

    void Join()
    {
        // Replaces an outage that may still be running with one of no length, because joining
        // needs the connection.
        connection.Interrupt(0);
        run.StartWith(run.Server.CreateSessionPackage(new() { Player = "One" }));
        run.UntilPlaying();
        run.Until(() => QBGameControllerBase.IsInitialized);
        // The check runs one frame after the countdown has been announced, when the avatar should
        // have been moved to its start.
        QBGameControllerBase.FlagDebriefingControl.OnFlagCountDown += () => RoutineHost.Start(WaitForFrames.Frames(1, CheckStart));
    }

    /// <summary>Each run against time begins at the start, unless the test has just moved the player.</summary>
    void CheckStart()
    {
        // Any start of the player's own team will do, within 5 m. In the two frames after a move
        // by the test, the player may rightly be elsewhere. The fault is queued for the next
        // Check, since this runs inside a routine.
        if (Time.Frame - movedIn > 2
            && !QBGameControllerBase.Game.TeamManager.GetSpawnPointsForTeam(QBGameControllerBase.LocalPlayer.Team).Exists(
                start => Vector3.Distance(start.WorldPosition, Avatar.WorldPosition) < MaxDistanceFromStart))
            faults.Enqueue($"One begins a run at {Avatar.WorldPosition}");
    }

    Guest Join(string name, string? package = null)
    {
        package ??= run.Server.CreateSessionPackage(new() { Player = name });
        // Guests lose no packets and have short delays, so that differences mostly come from the
        // real client's connection and from outages.
        var connection = Connect(loss: 0, shortest: 5, longest: 10);
        return new(name, package, SimulatedClient.JoinWith(run.Server, package, connection.Address), connection);
    }

    LossyUdpProxy Connect(double loss, int shortest, int longest) =>
        new(int.Parse(run.Server.GameAddress.Split(':')[1]), loss, shortest, longest);

    /// <param name="isTwice">Whether the player opens the same game again instead of leaving first.</param>
    void Rejoin(Guest guest, bool isTwice = false)
    {
        // The score is only final once the server has handled what the guest has sent, so the
        // outage ends and the client settles before it is read.
        guest.Connection.Interrupt(0);
        guest.Client.Settle();
        // Compared with the score after the rejoin, but only if both were found, the round is
        // still the same, and no new version has been published. Otherwise a different score would
        // be right.
        var before = FindScore(guest);
        if (!isTwice)
            guest.Client.Dispose();
        // With the same package, the new client joins while the old one is still connected, and
        // the old one is disposed afterwards. If the guest has left first, its client is disposed
        // a second time below, which it has to tolerate.
        var back = Join(guest.Name, isTwice ? guest.Package : null);
        guest.Dispose();
        // Keeps the guest's place in the list. The old record must not be used from here on, as
        // its client is gone.
        guests[guests.IndexOf(guest)] = back;
        // A new round may have started in the meantime.
        if (!isRepublished && before is var (score, start) && FindScore(back) is var (now, later) && start == later && now != score)
            Expect([$"{guest.Name} had {score}, and now has {now}"]);
    }

    /// <summary>The player's team and score, and when the round started; null if they are in another version of the world.</summary>
    (string Score, int? RoundStart)? FindScore(Guest guest) => run.AskRoom<(string, int?)?>(room => Find(guest, room) is { } player
        ? (Describe(player.Actor, player.Team, ScoresOf(room, out var setup), except: Recalled), setup.RoundStart) : null);

    /// <summary>Null if the player is in another version of the world.</summary>
    static Player? Find(Guest guest, Room room) =>
        room.Players.FirstOrDefault(player => player.Actor == guest.Client.Actor && player.Profile.Name == guest.Name);

    /// <summary>The player with the real client does something.</summary>
    void Play()
    {
        // Whoever isn't playing must not remain in a seat. This is checked before each action
        // rather than only in the pauses, because a later action could hide it.
        if (Avatar.IsSeated && !Avatar.IsInMode(SpawnRoleModeType.Playing))
            Expect([$"One is {Avatar.CurrentState} in {Avatar.Group}"]);
        // While something covers the game or a text field has the focus, keys would not reach the
        // avatar. The player then deals with the menu instead, and returns without one of the
        // actions below.
        if (!IsPlaying || InputField.Active is not null)
        {
            // Menus ignore keys shortly after they have opened.
            Wait(0.4);
            if (QBGameControllerBase.Game.IsRoundOver && Avatar.IsInMode(SpawnRoleModeType.Hidden))
            {
                BeginRound();
            }
            // Not every window protects the player.
            else if (Avatar.IsInMode(SpawnRoleModeType.Playing) && random.Next(3) == 0)
            {
                TakeDamage();
            }
            else if (random.Next(3) == 0 && FindControl().OrNull() is { } control)
            {
                Note("One", $"clicks {control.Object.GetBelow<Text>()?.Value ?? control.Object.Name}");
                // Points at the middle of the control. The frame in between lets the interface
                // notice the pointer before the button goes down.
                Input.FeedPointer(control.Rect!.ToScreen((control.Rect.Min + control.Rect.Max) / 2));
                Wait(0);
                Press(Key.MouseLeft);
            }
            else
            {
                // Repeated entries are weights: Return comes up in three of six cases, Space in
                // two and Escape in one.
                var button = Any(Key.Return, Key.Return, Key.Return, Key.Space, Key.Space, Key.Escape);
                Note("One", $"presses {button}");
                Press(button);
            }
            return;
        }
        // Ten of twenty numbers visit an object. A number whose condition fails ends up in the
        // default case, such as 12 without a target, or 15 in half of all cases. Act therefore
        // gets 16 to 19 and these leftovers.
        switch (random.Next(20))
        {
            case < 10 when FindGoal() is { } thing:
                Note("One", $"goes to {thing.WorldObjectType} {thing.Id} and uses it");
                // The server only accepts visits by players who are near, before and afterwards.
                Put(thing.WorldPosition + new Vector3(0, 4, 3), Avatar.WorldRotation);
                Wait(0.3);
                Put(thing.WorldPosition + Vector3.UnitY, Avatar.WorldRotation);
                Wait(0.5);
                // Zero or more quick actions follow, each with a chance of three in five, so 1.5
                // on average. They reach the server while it is still handling the use of the
                // object, which is where orders of events get mixed up.
                Avatar.SceneObject.Get<UseInteractorHandler>()!.Use();
                // Before the server has responded.
                while (random.Next(5) < 3)
                    Act();
                Wait(0.2);
                break;
            case 10 or 11:
                var key = Any(Key.W, Key.A, Key.S, Key.D, Key.Space, Key.MouseLeft, Key.E, Key.Q, Key.V, Key.K, Key.Tab, Key.R);
                Note("One", $"holds {key}");
                Press(key, 0.01 * random.Next(100));
                break;
            case 12 or 13 when FindTarget(Avatar.Id) is { } target:
                Note("One", $"shoots at {target.WorldObjectType} {target.Id}");
                // Three meters from the target along +Z and looking along -Z, so that the target
                // is straight ahead.
                Put(target.WorldPosition + 3 * Vector3.UnitZ, Rotations.Look(-Vector3.UnitZ));
                Avatar.ResetView();
                Press(Key.MouseLeft, 0.5);
                break;
            case 14:
                Note("One", "opens the menu");
                Press(Key.Escape);
                break;
            case 15 when random.Next(2) == 0:
                Note("One", "rejoins");
                run.Leave();
                Join();
                break;
            default:
                Act();
                break;
        }
    }

    /// <summary>Does something that takes no time.</summary>
    void Act()
    {
        // The numbers 12 and 13 have no case, so they let a guest act in between, and so do 5 to 7
        // if the team has no role to offer.
        switch (random.Next(14))
        {
            case < 3:
                TakeDamage();
                break;
            case 3:
                Note("One", "restarts");
                QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.KillSelf();
                break;
            case 4:
                var team = AnyTeam();
                Note("One", $"joins {team}");
                // Like the button in the menu, which also empties the player's hands.
                QBGameControllerBase.PlayModeUI!.InLobbyState = true;
                QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.RemoveFromGame();
                Wait(0.1);
                TeamMenu.Join(QBGameControllerBase.LocalPlayer, team);
                break;
            case 5 or 6 or 7 when FindAny(SpawnRole.Of(QBGameControllerBase.LocalPlayer.Team)) is { } role:
                Note("One", $"takes role {role.Id}");
                // A role that isn't usual has to be created for the player first. A usual one is
                // only switched to, and only if it isn't the active one already.
                if (!role.IsUsual)
                    QBGameControllerBase.LocalPlayer.CreateSpawnRole(role.Id);
                else if (role.Id != QBGameControllerBase.LocalPlayer.WoId)
                    QBGameControllerBase.LocalPlayer.SetActiveSpawnRole(role.Id);
                break;
            case 8:
                Note("One", "tries the next tier");
                Requests.Send(new TogglePreviewTier());
                break;
            case 9:
                Note("One", "buys something");
                Requests.Purchase(new(QBProductType.GameBooster, new(Choice: GameBoosterSettingType.Speed)));
                Requests.Purchase(new(QBProductType.Accessory, AnyAccessory()));
                break;
            case 10:
                Note("One", "speaks and offers friendship");
                Requests.Send(new PostChatMsg(Any(QBGameMsgType.Chat, QBGameMsgType.TeamChat, QBGameMsgType.SayChat), new(0, "Hello")));
                Requests.Send(new RequestFriendship(run.Server.Profiles.Find(Any("Two", "Three", "Four"))!.Value.Id));
                break;
            case 11:
                Note("One", "breaks the ground");
                QBGameControllerBase.Game.World.RuntimeEventManager!.SendRuntimeEvent(AnyImpact());
                break;
            default:
                Play(Any<Guest>([.. guests]));
                break;
        }
    }

    /// <summary>Like those of vehicles. They are close to each other, so that craters touch.</summary>
    ExplosionEvent AnyImpact() =>
        new(RuntimeEventType.VehicleImpact75, Avatar.WorldPosition + new Vector3(random.Next(-1, 2), -1, random.Next(-1, 2)));

    /// <summary>In two of three cases, the player dies.</summary>
    void TakeDamage()
    {
        if (random.Next(3) == 0)
        {
            Note("One", "falls off the world");
            // The server accepts any fall. If it moved the player before their reports arrive, it would reject what they have just taken.
            Move(Avatar.WorldPosition with { Y = -500 }, Quaternion.Identity);
            return;
        }
        int damage = Any(30, 1000);
        Note("One", $"takes {damage} damage");
        // In a vehicle that can be damaged, the vehicle takes the damage instead of the player,
        // even if somebody else drives.
        QBInteractableBase body = Avatar.Group?.SceneObject.Get<VehicleInteractable>() is { } vehicle ? vehicle : Avatar.InteractableLocal;
        body.TakeDamage(damage, null, PlayerKilledByType.Fire);
    }

    /// <summary>Moves the player, or the vehicle that they drive.</summary>
    void Put(Vector3 place, Quaternion rotation)
    {
        // The server would still receive the previous positions, and then reject this one. After a round, players wait at their start.
        if (connection.IsInterrupted && !run.Options.SkipsCheatChecks || Avatar.CurrentState == AvatarRuntimeState.Wait)
            return;
        // The server's copy moves first. If the client's report of the jump came before that, the
        // server could reject it as too far.
        Allow(Driven?.Id ?? Avatar.Id, place);
        Move(place, rotation);
    }

    void Move(Vector3 place, Quaternion rotation)
    {
        // Tells CheckStart that the player's place is the test's doing.
        movedIn = Time.Frame;
        if (Driven is { } vehicle)
        {
            (vehicle.WorldPosition, vehicle.WorldRotation) = (place, rotation);
            vehicle.SceneObject.Get<VehicleMotorBase>()!.Reset();
        }
        else
        {
            Avatar.SetTransform(place, rotation);
        }
    }

    /// <summary>Lets an avatar or vehicle appear somewhere, although the server checks how far players can have moved.</summary>
    void Allow(int id, Vector3 place) => run.AskServer(world =>
    {
        // Only objects directly in the world are moved. An avatar in a seat belongs to the
        // vehicle's group and moves with it, and one that doesn't exist on the server is ignored.
        if (world.Find(id) is { } moving && moving.GroupId == world.Root.Id)
            moving.Position = place;
        return true;
    });

    /// <summary>A simulated player does something, as their client would report it.</summary>
    void Play(Guest guest)
    {
        var client = guest.Client;
        // Seven of 26 numbers visit an object. There is no default case: if a condition fails, as
        // for 16 without a vehicle or for 23 in three of four cases, the guest does nothing in
        // this step.
        switch (random.Next(26))
        {
            case < 7 when FindGoal() is { } thing:
                Note(guest.Name, $"goes to {thing.WorldObjectType} {thing.Id} and uses it");
                Go(thing.WorldPosition);
                // A guest has no game of its own that would notice the contact, so the message has
                // to be chosen here by the kind of object. Whatever no branch names is reported as
                // a trigger that the avatar has entered.
                if (thing.WorldObjectType == WorldObjectType.UseLever)
                    client.Send(new LogicActivateRequest(thing.Id, random.Next(2) == 0));
                else if (thing.Kind.Travel != Travel.None)
                    client.Send(new AttachWorldObjectToSeat(default, Quaternion.Identity, 0, SeatType.Driver, new(thing.Id, guest.Figure)));
                else if (thing.WorldObjectType == WorldObjectType.WorldObjectSpawnerVehicle)
                    client.Send(new SpawnVehicleWithDriver(default, Quaternion.Identity, 0, SeatType.Driver, new(thing.Id, guest.Figure)));
                else if (thing.WorldObjectType == WorldObjectType.Flag)
                    client.Send(new ReportCaptureFlag(thing.Id));
                else if (thing.WorldObjectType == WorldObjectType.TimeAttackFlag)
                    client.Send(new ReportReachedTimeAttackFlag(1000 + random.Next(1000), thing.Id));
                else
                    client.Send(new EnterTriggerBox([thing.Id, guest.Figure]));
                // Items with an effect are used up on contact. The others end up in the guest's
                // hand, which the guest has to report itself.
                if (thing is QBPickupItemBase { Type: var type } pickup && ItemKinds.Of(type).Effect is null)
                    Hold(type, pickup.VariantID);
                break;
            case 7 or 8 when Weapon.Of(guest.Item) is { } weapon && FindTarget(guest.Figure) is { } target:
                Note(guest.Name, $"hits {target.WorldObjectType} {target.Id} with {guest.Item}");
                Go(target.WorldPosition + 2 * Vector3.UnitZ);
                client.Send(new CallWorldObject(target.Id, new ParameterTable { { 0, new InteractionData(weapon.Hit).ToByteArray() } }));
                break;
            case 9 or 10:
                var place = new Vector3(random.Next(-15, 15), 3, random.Next(100));
                Note(guest.Name, $"walks to {place}");
                // Sent as movement and not as a stop, so the server may never see it. Stop repeats
                // the place before the next comparison.
                Go(place, TransformPackageType.Interpolate);
                break;
            case 11 or 12:
                Note(guest.Name, "dies");
                // In half of the cases the guest names itself as the killer, and otherwise the
                // real player, who may then score.
                client.Send(new PostGameMsg(QBGameMsgType.AvatarKilled, ParameterTable.From(new AvatarKilled(client.Actor,
                    random.Next(2) == 0 ? client.Actor : QBGameControllerBase.LocalPlayer.ActorNr, PlayerKilledByType.Sword))));
                // Has to follow the message, as it also empties the guest's hands.
                SetMode(SpawnRoleModeType.Dead);
                break;
            case 13 or 14 or 15:
                var mode = Any(SpawnRoleModeType.Playing, SpawnRoleModeType.Playing, SpawnRoleModeType.Hidden);
                Note(guest.Name, $"is {mode}");
                SetMode(mode);
                break;
            case 16 when FindVehicle(guest) is not null:
                Note(guest.Name, "leaves the vehicle");
                client.Send(new DetachWorldObjectFromVehicle(guest.Figure));
                break;
            case 17:
                var team = AnyTeam();
                Note(guest.Name, $"joins {team}");
                client.Send(new SetTeam(team));
                Hold(AvatarItemType.Hand);
                break;
            case 18 when FindAny(Registry.GetWorldObjectsByType(WorldObjectType.AvatarSpawnRoleCreator)) is { } role:
                Note(guest.Name, "takes a role");
                client.Send(new CreateSpawnRole(role.Id));
                break;
            case 19:
                Note(guest.Name, "buys something");
                client.Send(new PurchaseProduct(QBProductType.Accessory, AnyAccessory()));
                client.Send(new PurchaseProduct(QBProductType.GameBooster, new(Choice: GameBoosterSettingType.Health)));
                break;
            case 20:
                Note(guest.Name, "speaks and offers friendship");
                client.Send(new PostChatMsg(QBGameMsgType.Chat, new(0, "Hello")));
                client.Send(new RequestFriendship(QBGameControllerBase.LocalPlayer.ProfileID));
                break;
            case 21:
                Note(guest.Name, "rejoins");
                Rejoin(guest);
                break;
            case 22:
                Note(guest.Name, "opens the game again");
                Rejoin(guest, isTwice: true);
                break;
            case 23 when random.Next(4) == 0:
                Note(guest.Name, "sees a new version");
                // The owner joins in edit mode, publishes and leaves at once. Those who are
                // already playing stay in the old version, and whoever joins from now on gets the
                // new one.
                using (var owner = SimulatedClient.Join(run.Server, "Owner", QBGameMode.Edit))
                    owner.Ask(new PublishPlanet(false));
                isRepublished = true;
                break;
            case 24 or 25:
                Note(guest.Name, "breaks the ground");
                Go(Avatar.WorldPosition);
                client.Send(new ChangeTerrain(AnyImpact().Data));
                break;
        }

        // In a vehicle, players move that.
        void Go(Vector3 place, TransformPackageType type = TransformPackageType.Stop)
        {
            int id = FindVehicle(guest) ?? guest.Figure;
            // The guest has got into or out of a vehicle since the last move. The object moved
            // before gets its final place now, because guest.Moved is about to forget it.
            if (guest.Moved?.Object != id)
                Stop(guest);
            guest.Moved = (id, place);
            // The report may come too late, after another player has taken the vehicle.
            run.AskRoom(room =>
            {
                // Moves the object on the server at once, but only if the guest is in this version
                // of the world and the object isn't part of a group. The report below then agrees
                // with what the server already has.
                if (Find(guest, room) is { } player && room.World.Find(id) is { } moving && moving.GroupId == room.World.Root.Id)
                    room.Get<ObjectModule>().Place(player, moving,
                        new(id, room.Time, place, QuaternionCompression.ToBytes(Quaternion.Identity), type));
                return true;
            });
            client.ReportPose(place, type, of: id);
        }

        // Tells the server what the guest holds, and remembers it for later hits. Both have to
        // change together, or the guest would hit with an item that others don't see.
        void Hold(AvatarItemType item, int variant = 0)
        {
            client.Send(new UpdateWorldObjectRunTimeData(guest.Figure,
                new() { ["currentItem"] = new DataDictionary { ["type"] = (int)item, ["variantId"] = variant } }));
            guest.Item = item;
        }

        // Players who are hidden or dead hold nothing, so any mode but Playing empties the hands
        // as well.
        void SetMode(SpawnRoleModeType mode)
        {
            client.Send(new UpdateWorldObjectRunTimeData(guest.Figure, new() { { "spawnRoleModeType", (int)mode } }));
            if (mode != SpawnRoleModeType.Playing)
                Hold(AvatarItemType.Hand);
        }
    }

    /// <summary>Players often want what another player has just used.</summary>
    QBWorldObjectClient? FindGoal()
    {
        // In one of three cases this is the last goal of any player, real or simulated, if it
        // still exists. Otherwise it is a random useful object.
        var goal = random.Next(3) == 0 && Registry.GetWorldObjectClient(lastGoal) is { } last
            ? last : FindAny(Registry.WorldObjects.Values.Where(IsOfUse));
        lastGoal = goal?.Id ?? 0;
        return goal;
    }

    /// <summary>
    /// Everything with health can be hit, and buttons that react to shots. The shooter's own avatar
    /// is left out, but not a vehicle that the shooter sits in.
    /// </summary>
    QBWorldObjectClient? FindTarget(int shooter) => FindAny(Registry.WorldObjects.Values.Where(wo => wo.Id != shooter
        && (wo.RunTimeData.ContainsKey("health") || wo.WorldObjectType == WorldObjectType.ShootableButton)));

    /// <summary>Finds a button that doesn't end the session.</summary>
    ClickControl? FindControl() => FindAny(Scenes.Loaded.SelectMany(scene => scene.Roots)
        .SelectMany(root => root.GetAllBelow<ClickControl>())
        .Where(control => control.IsActiveAndEnabled && control.IsInteractable && control.Rect is not null
            && !control.Object.GetAllBelow<Text>().Exists(text => text.Value is "Leave" or "Quit")));

    /// <summary>
    /// The id of the group that the avatar is in, according to the server. Null means that it
    /// stands directly in the world, or that the guest is in another version of it.
    /// </summary>
    int? FindVehicle(Guest guest) => run.AskRoom(room =>
        Find(guest, room) is not null && room.World.Find(guest.Figure) is { GroupId: var group } && group != room.World.Root.Id
            ? group : (int?)null);

    /// <summary>Positions that are sent while moving can get lost.</summary>
    void Stop(Guest guest)
    {
        // Nothing to repeat for a guest that hasn't moved yet.
        if (guest.Moved is not var (id, place))
            return;
        if (id != guest.Figure)
            guest.Client.ReportPose(place, TransformPackageType.Stop, of: id);
        // After leaving a vehicle, both get the same last place: first the vehicle above, then the
        // avatar here. While the guest is still seated, the avatar's place follows from the
        // vehicle.
        if (FindVehicle(guest) is null)
            guest.Client.ReportPose(place, TransformPackageType.Stop, of: guest.Figure);
    }

    /// <summary>For a few seconds, a player neither sends nor receives anything. Half of them then have another address.</summary>
    void Interrupt()
    {
        var guest = random.Next(2) == 0 ? Any<Guest>([.. guests]) : null;
        // From 1 s to just under 10 s. An even number also changes the address: after 4000 ms the
        // player comes back with another one, after 4001 ms with the same.
        int time = random.Next(1000, 10_000);
        Note(guest?.Name ?? "One", $"has no connection for {time} ms");
        var failing = guest?.Connection ?? connection;
        failing.Interrupt(time);
        if (time % 2 == 0)
            failing.ChangeAddress();
    }

    void Pause()
    {
        // The order matters. Outages end first, or nothing could arrive; then the guests settle,
        // so that the server knows who is in which vehicle; only then are the last places
        // repeated, and given time to reach the real client.
        Note("Everybody", "pauses");
        connection.Interrupt(0);
        guests.ForEach(guest => guest.Connection.Interrupt(0));
        // The server may not know yet that a player has left a vehicle.
        guests.ForEach(guest => guest.Client.Settle());
        guests.ForEach(Stop);
        Wait(0.5);
        run.Settle();
    }

    void Check()
    {
        // First compares the running game, then, in some cases, one in a new round, and at the end
        // the game after the player has rejoined. Each comparison is repeated for some seconds, as
        // the client is always a little behind.
        Until(CompareWithServer);
        // Between two rounds, those who have just joined already see the next one. Rounds also end without a winner.
        if (QBGameControllerBase.Game.IsRoundOver || random.Next(2) == 0)
        {
            // Everybody sees who has won.
            for (int i = 0; i < 50 && QBGameControllerBase.Game.IsRoundOver && !Avatar.IsInMode(SpawnRoleModeType.Hidden); i++)
                Wait(0.2);
            // The loop above waits up to 10 s, 50 times 0.2 s, for the avatar to be hidden after a
            // finished round, and goes on even if that doesn't happen.
            BeginRound();
            Until(CompareWithServer);
        }
        Expect(run.TakeErrors().Concat(faults));
        using (var database = new Database(Path.Combine(run.Options.DataFolder, "server.db")))
            foreach (string name in (string[])["One", "Two", "Three", "Four"])
                Accounting.Check(database, run.Server.Profiles.Find(name)!.Value);
        // Always tried if the player can act right now. Otherwise Try first has to get through
        // menus and windows, which can take long, so this is only done in one of four checks of
        // longer runs.
        if (IsPlaying || seconds > 0 && random.Next(4) == 0)
            TryOut();

        // Players who join now see the same, unless the world has been published again.
        string[] state = ListOwn();
        // Remembered together with the state, the looks and the world before leaving. If a new
        // round starts afterwards, differences from these are expected and ignored.
        int round = QBGameControllerBase.Game.NetworkGameStateListener.StartTime;
        var look = Look();
        var world = WorldState.OfClient();
        run.Leave();
        Join();
        // The player is now in the new version, where the old state doesn't apply. All guests
        // follow, so that everybody is in the same world again.
        if (isRepublished)
        {
            // Loops over a copy, because Rejoin replaces entries of the list. The flag is only
            // cleared afterwards, since it keeps Rejoin from comparing scores between versions.
            foreach (var guest in guests.ToArray())
                Rejoin(guest);
            isRepublished = false;
            return;
        }
        Until(() => [.. state.Except(ListOwn()).Concat(ListOwn().Except(state)).Where(_ => !IsNewRound())]);
        Until(() =>
        {
            // Takes the names from before and after together, so that an object which exists only
            // on one side counts as a difference too; its look is then null.
            var now = Look();
            return [.. look.Keys.Union(now.Keys)
                .Where(name => look.GetValueOrDefault(name) != now.GetValueOrDefault(name) && !IsNewRound())
                .Select(name => $"{name} looked like {look.GetValueOrDefault(name)}, and now like {now.GetValueOrDefault(name)}")];
        });
        // Only clients know the damaged terrain.
        Until(() => [.. WorldState.OfClient().Compare(world).Select(difference => difference.Text)
            .Where(text => text.Contains(": cubes ") && !IsNewRound())]);

        Until(CompareWithServer);
        // Nothing remains of players who have left.
        objectCount ??= Registry.Count;
        // The first time, the count is compared with itself and can only fail by being 0. Later it
        // may exceed the base by up to 100.
        Assert.InRange(Registry.Count, 1, objectCount.Value + MaxNewObjects);
        Expect(growth.FindGrowing());

        bool IsNewRound() => QBGameControllerBase.Game.NetworkGameStateListener.StartTime != round;
    }

    void BeginRound()
    {
        Note("Everybody", "begins a new round");
        run.AskRoom(room =>
        {
            // Clients only go to the start if the previous round has ended.
            bool hasEnded = !room.Get<RoundModule>().IsRunning;
            // Starting a round may move the server's avatar to the start, while the client stays
            // where it is if the previous round was still running. The place is therefore taken
            // before the start and given back afterwards, unless the avatar sits in a vehicle.
            var avatar = room.World.Find(Avatar.Id)!;
            var place = Pose.Of(avatar, room.World).Position;
            room.StartRound();
            if (!hasEnded && avatar.GroupId == room.World.Root.Id)
                avatar.Position = place;
            return true;
        });
    }

    /// <summary>The player can always move, shoot and open the menu.</summary>
    void TryOut()
    {
        Try("move", () =>
        {
            // Only the horizontal distance counts, as falling or bouncing is no proof that the
            // keys work. One attempt may end at a wall, and Try then repeats it with a random key.
            var place = Avatar.WorldPosition;
            Press(Any(Key.W, Key.A, Key.S, Key.D), 0.3);
            return Vector3.Distance(place with { Y = 0 }, Avatar.WorldPosition with { Y = 0 }) > 0.5f;
        });
        Try("shoot", () =>
        {
            // Each call takes one step and returns false until a shot has been fired: leave the
            // seat and fetch a weapon, take it out or drop what can't fire, then shoot. Try calls
            // again after each step.
            if (Avatar.IsSeated)
                Avatar.LeaveSeat();
            if (Avatar.CurrentPickup.OrNull() is not { Type: not AvatarItemType.Hand } item)
            {
                // If the world has no weapon that can be picked up now, there is nothing to prove,
                // and the attempt counts as a success.
                if (FindAny(Registry.WorldObjects.Values.OfType<QBPickupItemBase>()
                    .Where(pickup => pickup.CanPickUp && Weapon.Of(pickup.Type) is not null)) is not { } pickup)
                    return true;
                Put(pickup.WorldPosition, Avatar.WorldRotation);
                Wait(0.5);
                Avatar.SceneObject.Get<UseInteractorHandler>()!.Use();
                Wait(0.5);
                return false;
            }
            if (item.IsHolstered || !item.CanFire)
            {
                // Takes the weapon out, or drops what isn't one.
                Press(item.IsHolstered ? Key.Q : Key.V);
                return false;
            }
            // A shot shows in three ways: the quantity changes, the avatar is firing, or the item
            // is gone because it was used up. The variable itself is never assigned again, so the
            // comparison with null is about an item that has since been removed.
            int before = item.Quantity;
            bool hasFired = false;
            Input.FeedKey(Key.MouseLeft, true);
            // Some weapons have to be charged, and others fire when the button is released.
            for (int i = 0; i < 25 && !hasFired; i++)
            {
                Wait(0.1);
                hasFired = item == null || item.Quantity != before || Avatar.IsFiring.Get<bool>();
            }
            // Held for 2.5 s at most, which is 25 times 0.1 s. The release has to come before the
            // last look at the item, as charged weapons only fire now.
            Input.FeedKey(Key.MouseLeft, false);
            Wait(0.1);
            return hasFired || item == null || item.Quantity != before;
        });
        Try("open the menu", () =>
        {
            Press(Key.Escape);
            Wait(0.5);
            return QBGameControllerBase.PlayModeUI!.InLobbyState;
        });
    }

    void Try(string action, Func<bool> succeeds)
    {
        // The action is only attempted while the player can act; otherwise the loop body first
        // tries to get there. The limit of 40 s is checked between attempts, and doesn't interrupt
        // one.
        for (long end = Environment.TickCount64 + 40_000; !IsPlaying || !succeeds();)
        {
            if (Environment.TickCount64 > end)
                Expect([$"One can't {action} at {Avatar.WorldPosition}: {Avatar.CurrentState} in {Avatar.Group}, "
                    + $"with {Avatar.CurrentPickup.OrNull()?.Type} and {WorldListing.Of((DataDictionary)Avatar.Modifiers.Value!)}, "
                    + $"windows {string.Join(", ", Windows)}"]);
            // The attempt itself may have opened a window or a text field, or a round may have
            // ended meanwhile. Random keys get past them sooner or later.
            if (!IsPlaying || InputField.Active is not null)
            {
                // Some windows, such as the information about tiers, only close with Escape.
                Wait(0.4);
                Press(Any(Key.Return, Key.Space, Key.Escape));
            }
        }
    }

    /// <summary>Some values arrive a little later.</summary>
    void Until(Func<string[]> differences)
    {
        // Repeats the comparison up to 25 times with 0.2 s in between, so for about 5 s, and stops
        // as soon as there is no difference. Only the differences of the last attempt are
        // reported.
        string[] last = [];
        for (int attempt = 0; attempt < 25 && (last = differences()).Length > 0; attempt++)
            Wait(0.2);
        Expect(last);
    }

    void Expect(IEnumerable<string> faults)
    {
        // Does nothing for an empty list. Otherwise it fails with up to 20 different lines and the
        // latest actions. The parameter hides the field of the same name, so callers have to pass
        // the queue if they mean it.
        if (faults.Distinct().ToArray() is { Length: > 0 } all)
            Assert.Fail($"Seed {seed}, step {step}:\n{string.Join('\n', all.Take(20))}\n\n{string.Join('\n', actions)}");
    }

    string[] CompareWithServer()
    {
        var game = QBGameControllerBase.Game;
        // Both overloads of List describe the game as lines of text, one from the client's view
        // and one from the server's.
        string[] actual = List(game), expected = run.AskRoom(List);
        // The first filter passes over facts that may differ for any object, such as details of
        // the current item other than its type. Matters then decides by object. At the end come
        // lines that only one side has; a changed score appears twice, once for the client and
        // once for the server.
        return [.. WorldState.OfClient().Compare(WorldState.OfServer(run), static (type, fact) =>
            fact.StartsWith("value takenByList") || fact.StartsWith("value currentItem") && fact != "value currentItem type"
                || fact is "value deaths" or "value UseTime" or "value isActive" || fact == "owner" && type == WorldObjectType.CubeModel)
            .Where(difference => Matters(difference.Object, difference.Text)).Select(difference => difference.Text)
            .Concat(actual.Except(expected).Select(line => "Client: " + line))
            .Concat(expected.Except(actual).Select(line => "Server: " + line))];
    }

    /// <summary>
    /// The first rule that fits decides, and what no rule excuses counts. A guest's missing health
    /// is a difference, for example, while the real player's isn't. Both the object and the text
    /// matter, so a new exception should name the fact as narrowly as possible.
    /// </summary>
    bool Matters(int id, string difference)
    {
        if (Registry.GetWorldObjectClient(id) is QBVehicleBase vehicle)
            // Vehicles that the player has left continue to move for a while. Simulated drivers don't report the state of theirs.
            return !QBGameControllerBase.Game.PlayerVehicles.LocalControlledWorldObjects.Contains(id)
                && (!difference.Contains(": value ") || vehicle.OwnerActorNr == QBGameControllerBase.LocalPlayer.ActorNr);
        if (Registry.GetWorldObjectClient(id) is not QBAvatar avatar)
            return true;
        // The other avatars of a player are invisible.
        if (QBGameControllerBase.Game.Players.All(player => player.WoId != id))
            return false;
        // The simulated players don't know the seats of vehicles. The checks expect them at the start of each round.
        if ((avatar.IsSeated || avatar != Avatar && !run.Options.SkipsCheatChecks)
            && (difference.Contains("position") || difference.Contains("rotation")))
            return false;
        // Only clients know how large an item makes its user.
        if (difference.Contains(": scale ") && ((DataDictionary)avatar.Modifiers.Value!).Count > 0)
            return false;
        // Health returns gradually, and the dead may be falling.
        return avatar != Avatar || IsPlaying && !difference.Contains("health");
    }

    /// <summary>
    /// The lines are compared as text with those of the overload for the server. A line that is
    /// added or worded differently here has to change there too, or every check would fail.
    /// </summary>
    static string[] List(QBNetworkGame game) =>
    [
        .. game.Players.Select(player => Describe(player.ActorNr, player.Team, player.WoId, game.GameStatCounterManager)),
        Describe(game.LocalPlayer.UserProfileData.Gold, game.LocalPlayer.Level, GamePassesManager.PlayerPlanetData!),
        $"{game.NetworkGameStateListener.CurrentGameState}",
        .. ListTriggers(Registry.WorldObjects.Values),
    ];

    static string[] List(Room room)
    {
        // Gold, level and progress are only compared for the real player, who must be in this
        // room.
        var one = room.Players.First(player => player.Profile.Name == "One");
        var scores = ScoresOf(room, out var setup);
        return
        [
            .. room.Players.Select(player => Describe(player.Actor, player.Team, player.Roles.activeSpawnRole, scores)),
            Describe(one.Profile.User.Gold, one.Profile.Level, room.Get<TierModule>().ProgressOf(one)),
            $"{setup.RoundState}",
            .. ListTriggers(room.World.Objects),
        ];
    }

    /// <summary>
    /// Lets the server fill in a setup as for a player who joins, and loads its statistics into the
    /// client's own class for scores. Both sides are thus counted by the same code. At least one
    /// player has to be in the room.
    /// </summary>
    static GameStatCounterManager ScoresOf(Room room, out ModeSetup setup)
    {
        setup = new PlayModeSetup();
        room.Get<RoundModule>().AddToSetup(room.Players[0], setup);
        var scores = new GameStatCounterManager();
        scores.SetStats(setup.Statistics!);
        return scores;
    }

    /// <summary>
    /// Works for both sides, because the objects of client and server share this base class.
    /// </summary>
    static IEnumerable<string> ListTriggers(IEnumerable<QBWorldObject> worldObjects) => worldObjects
        .Where(wo => wo.InputSignalReceiver is PlayerInputLogic { IsFiring: true }).Select(wo => $"{wo.WorldObjectType} {wo.Id} is on");

    /// <summary>
    /// Passes no exception, so the counter type with the value 0 is the one left out.
    /// </summary>
    static string Describe(int actor, QBTeam team, int avatar, GameStatCounterManager scores) =>
        $"Player {actor} is {avatar}, {Describe(actor, team, scores)}";

    /// <param name="except">A score to leave out.</param>
    static string Describe(int actor, QBTeam team, GameStatCounterManager scores, GameStatCounterType except = default) =>
        $"{team}, scores " + string.Join(", ", Enum.GetValues<GameStatCounterType>().Where(type => type != except).Select(type =>
            $"{scores.GetActorCount(type, team, actor)}/{scores.GetTeamCount(type, team)}"));

    static string Describe(int gold, int level, PlayerPlanetData progress) =>
        $"{gold} gold, level {level}, {progress.HighScoreGamePoints} crystals, {progress.GamePassTier}, "
            + $"tries {progress.PreviewGamePassTier}";

    /// <summary>Lists the values that players keep when they rejoin.</summary>
    static string[] ListOwn()
    {
        var (game, player) = (QBGameControllerBase.Game, QBGameControllerBase.LocalPlayer);
        return [Describe(player.ActorNr, player.Team, game.GameStatCounterManager, except: Recalled),
            $"{player.UserProfileData.Gold} gold, level {player.Level}",
            $"{GamePassesManager.PlayerPlanetData!.HighScoreGamePoints} crystals"];
    }

    /// <summary>How the objects in the world look, apart from those that change by themselves.</summary>
    static Dictionary<string, string> Look() => Registry.WorldObjects.Values
        .Where(wo => wo is not (QBGroup or QBPickupItemBase or QBCubeModelBase or QBPointLight or QBGameCoins or QBCheckpoint))
        .ToDictionary(wo => $"{wo.WorldObjectType} {wo.Id}", wo => wo is QBReachable goal ? $"reachable: {goal.IsReachable}"
            : string.Join(", ", wo.SceneObject.GetAllBelow<Renderer>(includeInactive: true).Select(part => part.Object.Name
                + (part.OverrideMaterial == null ? "" : " gray")
                + (part.Object.FindAbove<SlidingPart>() is { IsDown: true } ? " down" : ""))));

    /// <summary>Frames take as long as for players. Meanwhile, the simulated players receive messages.</summary>
    void Wait(double seconds)
    {
        // The body runs before the condition is checked, so Wait(0) still runs exactly one frame.
        // Press and the pointer rely on that.
        long start = Stopwatch.GetTimestamp(), last = start;
        do
        {
            Thread.Sleep(frameTime);
            // Uses the real time since the last frame, but 0.25 s at most, so that a long halt of
            // the computer doesn't turn into one huge step.
            Loop.Frame((float)Math.Min(0.25, Stopwatch.GetElapsedTime(last).TotalSeconds));
            last = Stopwatch.GetTimestamp();
            foreach (var guest in guests)
            {
                guest.Client.Peer.Service();
                // A new role brings a new avatar, and messages that name the old one would miss
                // their target. If several changes have arrived, the last one counts.
                if (guest.Client.Received<SpawnRoleActivated>().LastOrDefault(change => change.Actor == guest.Client.Actor) is { } change)
                    guest.Figure = change.Avatar;
                // Read events are dropped each frame. Otherwise they would pile up over a long
                // run, and old role changes would be found again.
                guest.Client.Events.Clear();
                guest.Client.Responses.Clear();
            }
        }
        while (Stopwatch.GetElapsedTime(start).TotalSeconds < seconds);
    }

    /// <summary>
    /// The key is down for at least one frame, and another frame follows the release, so that the
    /// game notices both.
    /// </summary>
    void Press(Key key, double seconds = 0)
    {
        Input.FeedKey(key, true);
        Wait(seconds);
        Input.FeedKey(key, false);
        Wait(0);
    }

    /// <summary>
    /// What players can pick up, ride, switch or walk into. The guests' Play has to know the right
    /// message for each kind added here, unless it is a trigger to enter.
    /// </summary>
    static bool IsOfUse(QBWorldObjectClient wo) => wo is QBPickupItemBase || wo.Kind.Travel != Travel.None || wo.WorldObjectType
        is WorldObjectType.CollectibleItem or WorldObjectType.GamePoint or WorldObjectType.GamePointChest or WorldObjectType.GameCoin
        or WorldObjectType.GameCoinChest or WorldObjectType.WorldObjectSpawnerVehicle or WorldObjectType.UseLever
        or WorldObjectType.PressurePlate or WorldObjectType.TriggerCube or WorldObjectType.Flag or WorldObjectType.TimeAttackFlag
        or WorldObjectType.CheckPoint or WorldObjectType.Goal or WorldObjectType.CollectTheItemCollectableInstance
        or WorldObjectType.CollectTheItemDropOff or WorldObjectType.Teleporter;

    QBTeam AnyTeam() => Any<QBTeam>([.. QBGameControllerBase.Game.TeamManager.GetTeamList()]);

    Product AnyAccessory() => new(Accessory: Any<AccessoryKind>([.. AccessoryKinds.All]).Number);

    /// <summary>
    /// Fails if there are no choices. Use FindAny where the list may be empty.
    /// </summary>
    T Any<T>(params ReadOnlySpan<T> choices) => choices[random.Next(choices.Length)];

    /// <summary>
    /// Null if there is nothing to choose from, which the callers use as a condition for their
    /// action.
    /// </summary>
    T? FindAny<T>(IEnumerable<T> choices) where T : class => choices.ToArray() is { Length: > 0 } all ? Any<T>(all) : null;

    void Note(string player, string action)
    {
        // Keeps the latest 100 notes, which a failure prints. The server's log callback calls this
        // too, hence the concurrent queue.
        actions.Enqueue($"{step}: {player} {action}");
        if (actions.Count > 100)
            actions.TryDequeue(out _);
    }
}
