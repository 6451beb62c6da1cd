using System.Numerics;
using Pavuro.Client.Editor;
using Pavuro.Client.Logic;
using Pavuro.Client.Inventory;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Cubes;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Model;
using Pavuro.Network;
using Pavuro.Server;
using Pavuro.Server.Tests;

namespace Pavuro.Client.Tests.World;

/// <summary>
/// A builder with a slow connection and two simulated ones do everything that builders can do, at the same time and in random order. After
/// each stretch everybody pauses, and must have the same world. To search for faults, set PAVURO_SEED and PAVURO_SECONDS.
/// </summary>
public sealed class RandomBuildingTest : IDisposable
{
    const int Stretches = 2, ActionsPerStretch = 25;

    readonly int seed = int.Parse(Environment.GetEnvironmentVariable("PAVURO_SEED") ?? "1");
    readonly int seconds = int.Parse(Environment.GetEnvironmentVariable("PAVURO_SECONDS") ?? "0");
    readonly Random random;
    readonly RunningGame run = new();
    readonly SessionService service;
    readonly LossyUdpProxy connection;
    readonly List<Builder> others = [];
    readonly Dictionary<int, List<string>> actions = [];
    readonly HashSet<int> fixtures = [];
    readonly GrowthCheck growth = new();
    int planet, root, step;

    public RandomBuildingTest()
    {
        random = new(seed);
        service = new(run.Server);
        connection = new(int.Parse(run.Server.GameAddress.Split(':')[1]), loss: 0.03, shortest: 40, longest: 120);
        service.Change = session => session["serverIP"] = connection.Address;
    }

    static QBWorldObjectClientManagerNetwork Registry => QBGameControllerBase.WOCM;

    static QBNetworkGame.OperationRequests Requests => QBGameControllerBase.OperationRequests;

    static DesktopEditModeController Screens => (DesktopEditModeController)QBGameControllerBase.EditModeUI!;

    static EditorStateMachine Editor => Screens.EditModeStateMachine!;

    public void Dispose()
    {
        others.ForEach(other => other.Client.Dispose());
        Input.Reset();
        run.Dispose();
        service.Dispose();
        connection.Dispose();
    }

    [Fact]
    public void World_BuiltRandomlyByThree_IsSameForEverybody()
    {
        Join();
        root = Registry.RootGroup.Id;
        fixtures.UnionWith(Registry.WorldObjects.Keys);
        foreach (string name in (string[])["Two", "Three"])
            others.Add(new(SimulatedClient.Join(run.Server, name, QBGameMode.Edit), name, []));
        long end = Environment.TickCount64 + 1000 * seconds;
        for (int stretch = 0; stretch < Stretches || Environment.TickCount64 < end; stretch++)
        {
            foreach (var item in StandardItems.All.Where(item => item.IsFree).OrderBy(_ => random.Next()).Take(10))
                Place(others[0].Client, item);
            run.Until(() => Things().Count > 3);
            for (int left = ActionsPerStretch; left > 0; left--, step++)
                Build();
            Pause();
            Check();
            Clear();
        }
    }

    void Join()
    {
        run.StartWith(service.Redirect(run.Server.CreateSessionPackage(new() { Player = "One", Mode = QBGameMode.Edit })));
        WaitUntil(() => QBGameControllerBase.JoinState == QBJoinState.Playing, 10_000);
        run.Until(() => Screens.EditModeStateMachine is not null && Screens.Get<IUIStack>()!.StackReady);
        planet = QBGameControllerBase.GameSessionData!.planetID;
    }

    /// <summary>Queries the server's world. The real builder may have left.</summary>
    T Ask<T>(Func<Server.World, T> question) =>
        run.Server.Rooms.Ask(new(run.Server.Profiles.Guest(), planet, QBGameMode.Edit, ""), room => question(room.World))
            .GetAwaiter().GetResult();

    /// <summary>The objects that were built here and aren't parts of others.</summary>
    List<QBWorldObjectClient> Things() => [.. Registry.WorldObjects.Values.Where(wo => !fixtures.Contains(wo.Id)
        && wo.HasInteractionFlag(InteractionFlags.Selectable) && IsPlain(wo.Group))];

    static bool IsPlain(QBGroup? group) =>
        group is { WorldObjectType: WorldObjectType.Group } && (group.GroupId == -1 || IsPlain(group.Group));

    T Any<T>(IReadOnlyList<T> list) => list[random.Next(list.Count)];

    /// <param name="id">The object concerned; 0 for none.</param>
    void Note(int id, string action)
    {
        if (!actions.TryGetValue(id, out var list))
            actions.Add(id, list = []);
        list.Add($"{step}: {action}");
    }

    /// <summary>Meanwhile, the others build.</summary>
    void Wait(int frames)
    {
        for (; frames > 0; frames--)
        {
            run.Frames(1);
            if (others.Count > 0 && random.Next(12) == 0)
                Build(Any(others));
        }
    }

    bool WaitUntil(Func<bool> condition, int frames = 300)
    {
        while (!condition() && frames-- > 0)
            Wait(1);
        return condition();
    }

    // The real builder.

    void Build()
    {
        Wait(random.Next(20));
        var things = Things();
        if (things.Count == 0)
            return;
        var (wo, second) = (Any(things), Any(things));
        int id = wo.Id;
        switch (random.Next(19))
        {
            case 0 or 1 or 2:
                if (!Select(id))
                    break;
                Note(id, "One moves it");
                Editor.PushState(random.Next(4) == 0 ? EditorEvent.Rotating : EditorEvent.ESTranslate);
                Place();
                break;
            case 3:
                Note(id, "One copies it");
                Screens.EditorWorldObjectCreation.Clone(wo);
                if (random.Next(4) > 0)
                    WaitUntil(() => Editor.CurEvent != EditorEvent.ESWaitForClone);
                Place();
                break;
            case 4 or 5:
                if (things.Where(other => other.GroupId == wo.GroupId).Take(1 + random.Next(3)).ToArray() is not { Length: > 1 } members)
                    break;
                Array.ForEach(members, member => Note(member.Id, "One groups it"));
                foreach (var member in members)
                    Editor.SelectWO(member.Id, addToSelection: member != members[0], showVisuals: true);
                Editor.PushState(EditorEvent.ESWaitForGroup);
                WaitUntil(() => !Editor.LockState, 3000);
                break;
            case 6:
                if (things.Count > 12)
                {
                    Note(id, "One deletes it");
                    Screens.DeleteWoid(id);
                }
                break;
            case 7:
                if (wo.HasOutputConnector && second.HasInputConnector && LogicObjectManager.ValidateLink(id, second.Id, Registry, out _)
                    == LogicObjectManager.ValidateLinkStatus.Ok)
                {
                    Note(id, $"One links it to {second.Id}");
                    Requests.AddLink(new(0, id, second.Id, false));
                }
                break;
            case 8:
                if (wo.OutputLinkRefs.Concat(wo.InputLinkRefs).FirstOrDefault() is { } link)
                    Requests.RemoveLink(link.Id);
                break;
            case 9 or 10:
                if (!wo.HasInteractionFlag(InteractionFlags.HasSettings) || wo is QBGroup)
                    break;
                Note(id, "One changes settings");
                Screens.Get<SettingsFactory>()!.CreateSettingsDialog(id);
                if (Screens.Get<IUIStack>()!.Peak().OrNull()?.Get<SettingsBase>() is not { } dialog)
                    break;
                foreach (var slider in dialog.Widgets.GetAllBelow<Slider>())
                    slider.Value = float.Lerp(slider.Min, slider.Max, random.NextSingle());
                Wait(random.Next(100));
                Screens.ContextMenuController.PopGizmos();
                break;
            case 11 or 12:
                if (wo is not QBCubeModelBase model || !Select(id))
                    break;
                Note(id, "One edits its cubes");
                Editor.Event = EditorEvent.EditCubes;
                for (int strokes = random.Next(5); strokes > 0 && Editor.CurEvent == EditorEvent.EditCubes; strokes--)
                {
                    EditCube(model);
                    Wait(random.Next(40));
                }
                break;
            case 13:
                EditCube(Registry.GetSingletonWorldObject<QBCubeModelPrototypeTerrain>()!);
                break;
            case 14:
                Screens.EditorWorldObjectCreation.OnAddNewPrototype("", 1);
                WaitUntil(() => Editor.CurEvent != EditorEvent.ESWaitForSelect);
                Place();
                break;
            case 15:
                var items = Screens.PlayerInventoryRepository!.GetItemsInCategory(Any<InventoryCategoryType>(
                    [InventoryCategoryType.CubeModels, InventoryCategoryType.Logic, InventoryCategoryType.AdvancedLogic])).ToArray();
                Screens.EditorWorldObjectCreation.OnAddItemFromInventory(Any(items));
                WaitUntil(() => Editor.CurEvent is not (EditorEvent.ESWaitForSelect or EditorEvent.ESWaitForClone));
                Place();
                break;
            case 16:
                Note(0, "One playtests");
                Press(Key.P);
                WaitUntil(() => Editor.CurEvent == EditorEvent.ESWalkMode, 10_000);
                Wait(random.Next(100));
                Press(Key.P);
                WaitUntil(() => Editor.CurEvent == EditorEvent.ESTerrainEdit, 10_000);
                break;
            case 17:
                Note(0, "One publishes");
                bool isPublished = false;
                Action<string> onPublished = _ => isPublished = true;
                QBGameControllerBase.Game.OnPublishedPlanet += onPublished;
                if (Requests.PublishPlanet(out _))
                    WaitUntil(() => isPublished, 3000);
                QBGameControllerBase.Game.OnPublishedPlanet -= onPublished;
                break;
            case 18 when random.Next(3) == 0:
                Note(0, "One rejoins");
                run.Leave();
                Join();
                break;
        }
        // Like Escape.
        if (!Editor.LockState)
            Editor.Event = EditorEvent.ESTerrainEdit;
    }

    /// <summary>Returns false if another builder is using the object.</summary>
    bool Select(int id)
    {
        // Enters the groups around it first.
        if (Editor.Selection.SelectWO(id, addToSelection: false, showVisuals: true) is null)
            return false;
        Editor.Event = EditorEvent.ObjectSelected;
        return true;
    }

    /// <summary>The selected object follows the pointer until a click.</summary>
    void Place()
    {
        for (int moves = random.Next(8); moves > 0; moves--)
        {
            Input.FeedPointer(new Vector2(random.Next(300, 900), random.Next(300, 500)));
            Wait(random.Next(10));
        }
        if (random.Next(6) == 0)
            return;
        Press(Key.MouseLeft);
    }

    void Press(Key key)
    {
        Input.FeedKey(key, true);
        run.Frames(1);
        Input.FeedKey(key, false);
        run.Frames(1);
    }

    void EditCube(QBCubeModelBase model)
    {
        var cell = new IntVector(random.Next(3), random.Next(3), random.Next(2));
        if (model.GetCube(cell) is null)
            model.AddCube(cell, new Cube(new CubeCell((byte)random.Next(1, 20))));
        else if (model.CubeCount > 1)
            model.RemoveCube(cell);
    }

    // The simulated builders.

    /// <param name="Held">The positions of the objects that the builder is dragging.</param>
    sealed record Builder(SimulatedClient Client, string Name, Dictionary<int, Vector3> Held)
    {
        public override string ToString() => Name;
    }

    void Build(Builder builder)
    {
        var client = builder.Client;
        client.Peer.Service();
        if (builder.Held.Count > 0)
        {
            Drag(builder);
            return;
        }
        var things = Ask(world => world.Objects.Where(wo => !fixtures.Contains(wo.Id)
            && wo.Kind.Interaction.HasFlag(InteractionFlags.Selectable)
            && world.SelfAndAncestors(wo).Skip(1).All(group => group.WorldObjectType == WorldObjectType.Group))
            .Select(wo => (wo.Id, wo.GroupId, wo.Kind)).ToArray());
        if (things.Length == 0)
            return;
        var (id, group, kind) = Any(things);
        int second = Any(things).Id;
        switch (random.Next(14))
        {
            case 0 or 1 or 2:
                Enter(group);
                if (client.Ask(new TransferOwnership(id, client.Actor, false)).ReturnCode != 0)
                    break;
                Note(id, $"{builder} takes it");
                builder.Held.Add(id, new(random.Next(20), 20, random.Next(20)));
                break;
            case 3:
                Note(id, $"{builder} copies it");
                client.Send(new CloneWorldObjectTree(id, 0, random.Next(2) == 0, false));
                break;
            case 4:
                if (things.Length > 12 && client.Ask(new UnregisterWorldObject(id)).ReturnCode == 0)
                    Note(id, $"{builder} deletes it");
                break;
            case 5 or 6:
                Group(builder, [id, second]);
                break;
            case 7:
                client.Send(new AddLink(id, second));
                break;
            case 8:
                Note(id, $"{builder} changes settings");
                if (kind.DialogSettings.Where(setting => setting.Value is int or float && float.IsFinite(setting.Min)).ToArray()
                    is { Length: > 0 } settings && Any(settings) is var setting)
                    client.Send(new UpdateWorldObjectDataPartial(id, new() { [setting.Name] = setting.Value is int
                        ? random.Next((int)setting.Min, (int)setting.Max) : float.Lerp(setting.Min, setting.Max, random.NextSingle()) }));
                break;
            case 9 or 10:
                if (kind.Type != WorldObjectType.CubeModel || client.Ask(new RequestWoUniquePrototype(null, id)).ReturnCode != 0
                    || Ask(world => world.Find(id) is { } model ? world.PrototypeOf(model)!.Id : -1) is not (> 0 and var prototype))
                    break;
                Note(id, $"{builder} edits its cubes");
                client.Send(new UpdatePrototype(prototype, new CubeDelta(CubeAction.Added,
                    new(random.Next(3), random.Next(3), random.Next(2)), new((byte)random.Next(1, 20))).ToBytes()));
                break;
            case 11:
                client.Create(random.Next(3) == 0 ? BuiltInItem.Group : BuiltInItem.CubeModel, root);
                break;
            case 12:
                Place(client, Any(StandardItems.All.Where(item => item.IsFree).ToArray()));
                break;
            case 13 when random.Next(3) == 0:
                Rejoin(builder);
                break;
        }

        void Enter(int group) => client.Send(new SetEditedObject(group == root ? 0 : group));
    }

    void Place(SimulatedClient client, StandardItem item) => client.Send(new AddItemToWorld(item.Id, root, 0, true,
        new(random.Next(20), 20, random.Next(20)), Quaternion.Identity, false));

    void Drag(Builder builder)
    {
        foreach (int id in builder.Held.Keys.ToArray())
        {
            builder.Held[id] += new Vector3(random.Next(3), 0, random.Next(3));
            builder.Client.ReportPose(builder.Held[id], of: id);
            if (random.Next(4) == 0)
                Release(builder, id);
        }
        if (random.Next(15) == 0)
            Rejoin(builder);
    }

    /// <summary>The builder may be holding an object.</summary>
    void Rejoin(Builder builder)
    {
        foreach (int id in builder.Held.Keys)
            Note(id, $"{builder} leaves with it");
        builder.Client.Dispose();
        builder.Held.Clear();
        others.Remove(builder);
        others.Add(builder with { Client = SimulatedClient.Join(run.Server, builder.Name, QBGameMode.Edit) });
    }

    void Release(Builder builder, int id)
    {
        if (!builder.Held.Remove(id, out var position))
            return;
        Note(id, $"{builder} releases it at {position}");
        builder.Client.Send(new TransferOwnership(id, 0, true, position, Quaternion.Identity));
        builder.Client.Send(new SetEditedObject(0));
    }

    void Group(Builder builder, int[] ids)
    {
        var client = builder.Client;
        int[] parents = [.. ids.Select(id => Ask(world => world.Find(id)?.GroupId ?? -1)).Distinct()];
        if (ids[0] == ids[1] || parents is not [> 0 and var parent])
            return;
        Array.ForEach(ids, id => Note(id, $"{builder} groups it"));
        if (Array.TrueForAll(ids, id => client.Ask(new LockHierarchy(id, true)).ReturnCode == 0)
            && client.Create(BuiltInItem.Group, parent) is { } made)
            client.Ask(new TransferWorldObjectsToGroup(made, ids));
        foreach (int id in ids)
            client.Send(new LockHierarchy(id, false));
    }

    // Everybody pauses.

    void Pause()
    {
        run.Until(() => !Editor.LockState);
        Editor.Event = EditorEvent.ESTerrainEdit;
        Screens.ContextMenuController.PopGizmos();
        foreach (var other in others)
        {
            foreach (int id in other.Held.Keys.ToArray())
                Release(other, id);
            other.Client.Settle();
        }
        run.Settle();
    }

    void Check()
    {
        AssertSame(() => WorldState.OfServer(run));
        int newcomer;
        using (var client = SimulatedClient.Join(run.Server, "Four", QBGameMode.Edit))
        {
            newcomer = client.AvatarId;
            run.Until(() => Registry.Contains(newcomer));
            AssertSame(() => WorldState.Of(client));
        }
        run.Until(() => !Registry.Contains(newcomer));
        // Everybody can build.
        foreach (var other in others)
            Assert.NotNull(other.Client.Create(BuiltInItem.CubeModel, Registry.RootGroup.Id));
        Input.FeedPointer(new Vector2(600, 400));
        Screens.EditorWorldObjectCreation.OnAddNewPrototype("", 1);
        run.Until(() => Editor.CurEvent == EditorEvent.ESInsert, 5);
        // Like a player who clicks again if nothing happens.
        for (int clicks = 0; clicks < 5 && Editor.CurEvent == EditorEvent.ESInsert; clicks++)
        {
            run.Frames(20);
            Press(Key.MouseLeft);
            run.Frames(5);
        }
        Expect([.. run.TakeErrors().Distinct()], "errors");
        Expect(Editor.CurEvent == EditorEvent.EditCubes ? [] : [$"{Editor.CurEvent}", .. Screens.Get<UIStack>()!.Names],
            "can't place a model");
        Editor.Event = EditorEvent.ESTerrainEdit;
    }

    /// <summary>Deletes everything. Nothing else may stay.</summary>
    void Clear()
    {
        // The editor first has to report that it has left the model.
        run.Frames(2);
        run.Settle();
        foreach (var wo in Things().Where(wo => wo.GroupId == root))
            if (random.Next(2) == 0)
                Screens.DeleteWoid(wo.Id);
            else
                others[0].Client.Send(new UnregisterWorldObject(wo.Id));
        for (int tries = 0; tries < 20 && Things().Count > 0; tries++)
            run.Frames(50);
        Expect([.. Things().Select(wo => $"{wo}")], "can't be deleted");
        run.Frames(100);
        Expect(growth.FindGrowing(), "keeps growing");
    }

    /// <summary>Builders' pointers always move, and nobody sees the avatars and stars of playtests that have ended.</summary>
    static bool IsUnsteady(WorldObjectType type, string fact) => type switch
    {
        WorldObjectType.PlayModeAvatar => fact is "position" or "rotation" || fact.StartsWith("value"),
        WorldObjectType.BuildModeAvatar or WorldObjectType.CollectibleItem => fact.StartsWith("value"),
        _ => false,
    };

    void AssertSame(Func<WorldState> expected)
    {
        List<(int Object, string Text)> differences = [];
        // Movements are shown later, and avatars still fall.
        for (int tries = 0; tries < 20 && (differences = WorldState.OfClient().Compare(expected(), IsUnsteady)).Count > 0; tries++)
            run.Frames(50);
        Expect([.. differences.Take(20).Select(found => $"{found.Text}\n    {LastActions(found.Object, 12)}")], "different worlds");
    }

    string LastActions(int id, int count) => string.Join("\n    ", actions.GetValueOrDefault(id, []).TakeLast(count));

    void Expect(string[] faults, string what) => Assert.True(faults.Length == 0,
        $"Seed {seed}, step {step}, {what}:\n{string.Join('\n', faults)}\nBefore:\n    {LastActions(0, 8)}");
}
