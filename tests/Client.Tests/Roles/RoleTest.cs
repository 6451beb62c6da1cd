/*
 * Plays and edits a world with three custom classes, in a real client with its own server.
 * WithRoles creates the classes and stores their ids, which the tests use to open editors or to
 * switch with Become. Player, Avatar and Seen read the current state of the client on each use,
 * because a class change gives the player another avatar. Where a second person matters, a
 * SimulatedClient joins the same server and sends its messages directly. PauseRoom holds back the
 * server's answers, which makes the order of requests and responses certain in tests of slow
 * connections.
 */
using System.Numerics;
using Pavuro.Client.Avatars;
using Pavuro.Client.Editor;
using Pavuro.Client.Flow;
using Pavuro.Client.GameModes;
using Pavuro.Client.Items;
using Pavuro.Client.Roles;
using Pavuro.Client.RoleScreens;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Model;
using Pavuro.Server;
using Pavuro.Server.Tests;
using static Pavuro.Model.AvatarAttributeSettingType;

namespace Pavuro.Client.Tests.Roles;

/// <summary>Tests a player in a world with several classes.</summary>
public sealed class RoleTest : IDisposable
{
    /// <summary>
    /// All three classes stand here, high above the island. So a distance to this point tells
    /// whether an avatar started at its class or at a team's start.
    /// </summary>
    static readonly Vector3 place = new(0, 30, 0);

    readonly RunningGame run;
    /// <summary>
    /// Ids of the classes, filled in by WithRoles while the server builds the world. They can be
    /// used once a game is running, and a restart with WithRoles sets them again.
    /// </summary>
    int tank, pacifist, guard;

    /// <summary>
    /// WithRoles writes to the fields of this object, so it can't be used in a field initializer.
    /// </summary>
    public RoleTest() => run = new(options => options.SampleWorld = WithRoles);

    static QBLocalPlayer Player => QBGameControllerBase.LocalPlayer;

    /// <summary>
    /// Found by the current WoId, so after a class change this is the new avatar. Tests that need
    /// the former one must keep its id or the object.
    /// </summary>
    static QBAvatarLocal Avatar => (QBAvatarLocal)QBGameControllerBase.WOCM.GetWorldObjectClient(Player.WoId)!;

    static SpawnRoleDataMediator Seen => QBGameControllerBase.SpawnRoleDataMediatorLocal;

    /// <summary>
    /// Skills are nested below AvatarSettings, and a partial update or removal has to name the same
    /// path.
    /// </summary>
    static DataDictionary Skills(string skill, object value) => new() { [AvatarSettings] = new DataDictionary { [skill] = value } };

    public void Dispose() => run.Dispose();

    [Fact]
    public void BodySelection_BodyChanges_MarksCurrentOne()
    {
        run.Join("One", QBGameMode.Edit);
        run.Frames(5);
        Scenes.FindFirst<SettingsFactory>()!.CreateSettingsDialog(tank);
        run.Frames(2);
        Scenes.FindFirst<SpawnRoleEditorMenu>()!.OnLooksEditPressed();
        run.Frames(2);
        Scenes.FindFirst<SpawnRoleLooksEditorMenu>()!.OnAvatarChangeButtonPressed();
        var menu = Scenes.FindFirst<SpawnRoleAvatarSelectionMenu>()!;
        // The bodies are loaded after the menu opens, so there is nothing to mark before.
        run.Until(() => !menu.LoadingWheel.ActiveSelf);
        Assert.Single(Marked());

        menu.OnAvatarSelected(3);
        run.Until(() => Marked() is [3]);
        // Sent without the menu, as if another builder changed it.
        QBGameControllerBase.OperationRequests.SetSpawnRoleBody(tank, 4);
        // The mark has to follow the data of the class, not the player's last click on 3.
        run.Until(() => Marked() is [4]);
        Assert.Empty(run.TakeErrors());

        // Returns every marked body, so that a second mark left behind would be noticed too.
        int[] Marked() => [.. menu.Object.GetAllBelow<SpawnRoleAvatarSelectionElement>().Where(body => body.SelectedMark.ActiveSelf)
            .Select(body => body.AvatarId)];
    }

    /// <summary>The open windows kept showing the previous team, tier and skills, and allowed too much power.</summary>
    [Fact]
    public void RoleEditor_OtherBuilderChangesRole_ShowsSameAsNewOne()
    {
        run.Join("One", QBGameMode.Edit);
        run.Frames(5);
        using var other = SimulatedClient.Join(run.Server, "Two", QBGameMode.Edit);
        // The team and skills windows each open beside the main one, so the same changes are
        // checked with both.
        foreach (var open in (Action<SpawnRoleEditorMenu>[])[menu => menu.OnTeamEditPressed(), menu => menu.OnSkillsEditPressed()])
        {
            var before = Open(open);
            // Together these messages remove a skill, change one, add one, and give the class
            // another team and tier. That affects each part that List reads.
            other.Send(new RemoveWorldObjectDataPartial(tank, Skills(MaxHealth, 150)));
            other.Send(new UpdateWorldObjectDataPartial(tank, Skills(DamageReduction, 60)));
            other.Send(new UpdateWorldObjectDataPartial(tank, Skills(SuperSpeed, 150)));
            other.Send(new UpdateWorldObjectDataPartial(tank, new() { ["team"] = (int)QBTeam.Red, ["RequiredRank"] = 2 }));
            // The order matters: the server first handles the messages, then the client receives
            // them, and the frames update the windows.
            other.Settle();
            run.Settle();
            run.Frames(2);
            var after = List();
            // Without this, windows that show none of the changes on either occasion would pass.
            Assert.NotEqual(before, after);
            // Open closes the windows and shows new ones, which read the data from the start. The
            // windows that stayed open must look the same.
            Assert.Equal(Open(open), after);
            // Takes back the speed, the protection, the team and the tier, so that the same
            // messages change something again for the second window.
            other.Send(new RemoveWorldObjectDataPartial(tank, Skills(SuperSpeed, 150)));
            other.Send(new UpdateWorldObjectDataPartial(tank, Skills(DamageReduction, 50)));
            other.Send(new UpdateWorldObjectDataPartial(tank, new() { ["team"] = (int)QBTeam.Blue, ["RequiredRank"] = 0 }));
            other.Settle();
            run.Settle();
        }
        Assert.Empty(run.TakeErrors());

        string[] Open(Action<SpawnRoleEditorMenu> open)
        {
            Scenes.FindFirst<UIStack>()!.PopGroups(UIGroupFlags.InventoryUI);
            // Waits until the old editor is gone, since the search below could otherwise find it
            // instead of the new one.
            run.Until(() => Scenes.FindFirst<SpawnRoleEditorMenu>() is null);
            Scenes.FindFirst<SettingsFactory>()!.CreateSettingsDialog(tank);
            open(Scenes.FindFirst<SpawnRoleEditorMenu>()!);
            run.Frames(2);
            return List();
        }

        // Describes what the windows show as texts, so that two states can be compared at once and
        // a difference is readable in the test output.
        static string[] List()
        {
            var menu = Scenes.FindFirst<SpawnRoleEditorMenu>()!;
            // Only one of the two windows is open beside the main one. The skills editor is taken
            // if there is no team editor.
            Component beside = (Component?)Scenes.FindFirst<SpawnRoleTeamEditor>() ?? Scenes.FindFirst<SpawnRoleSkillsEditor>()!;
            return [$"{menu.TeamImage.Color}", .. menu.Object.GetAllBelow<Text>().Select(text => text.Value),
                .. beside.Object.GetAllBelow<Text>().Select(text => text.Value),
                .. beside.Object.GetAllBelow<SpawnRoleTeamButton>().Select(button => $"{button.Team}: {button.SelectedMark.ActiveSelf}")];
        }
    }

    /// <summary>The editor closed without any notice, and the class was gone.</summary>
    [Fact]
    public void RoleEditor_OtherBuilderDeletesRole_KeepsItUntilPlaytest()
    {
        run.Join("One", QBGameMode.Edit);
        run.Frames(5);
        using var other = SimulatedClient.Join(run.Server, "Two", QBGameMode.Edit);
        Scenes.FindFirst<SettingsFactory>()!.CreateSettingsDialog(tank);
        var editor = Scenes.FindFirst<SpawnRoleEditorMenu>()!;
        editor.OnSkillsEditPressed();
        run.Frames(2);
        // The server has to know that the class is being edited before the other builder tries to
        // delete it.
        run.Settle();
        // Any code other than 0 is a refusal.
        Assert.NotEqual(0, Delete());
        editor.OnEnterPlayMode();
        // Playing ends the editing, and the test has to wait for it before the class can be
        // deleted.
        run.Until(() => Player.PlayAvatar is not null && QBGameControllerBase.PlayModeUI is { InLobbyState: false });
        run.Frames(2);
        run.Settle();
        Assert.Equal(0, Delete());
        Assert.Empty(run.TakeErrors());

        // Asks as the other builder and waits for the answer of the server.
        short Delete() => other.Ask(new UnregisterWorldObject(tank)).ReturnCode;
    }

    /// <summary>The menu with the available skills is already open, and doesn't know the changes.</summary>
    [Fact]
    public void SkillsEditor_OtherBuilderAddsSkillsDuringChoice_KeepsThemAndPowerLimit()
    {
        run.Join("One", QBGameMode.Edit);
        run.Frames(5);
        using var other = SimulatedClient.Join(run.Server, "Two", QBGameMode.Edit);
        Scenes.FindFirst<SettingsFactory>()!.CreateSettingsDialog(pacifist);
        Scenes.FindFirst<SpawnRoleEditorMenu>()!.OnSkillsEditPressed();
        var editor = Scenes.FindFirst<SpawnRoleSkillsEditor>()!;
        // Both builders add the same skill. There must be one row, with the 150 of the other
        // builder instead of a default value.
        AddDuring("Speed", Skills(SuperSpeed, 150));
        Assert.Equal("150", Assert.Single(Rows("Speed")).InputField.Value);
        // Here the other builder raises the power so far that the chosen skill no longer fits. It
        // isn't added, and the editor says why.
        AddDuring("Double jump", Skills(DamageReduction, 80));
        Assert.Empty(Rows("Double jump"));
        Assert.True(editor.CantAddSkillInfoTextBubble.IsActive);
        // Removing the strong skill makes room again, so the message has to go away.
        Rows("Thick skin").Single().RemoveSkill();
        Assert.False(editor.CantAddSkillInfoTextBubble.IsActive);
        Assert.Empty(run.TakeErrors());

        IEnumerable<SkillSetting> Rows(string name) => editor.Object.GetAllBelow<SkillSetting>().Where(row => row.NameText.Value == name);

        void AddDuring(string name, DataDictionary change)
        {
            editor.AddSkillPressed(SkillCategory.Tactical);
            var chosen = Scenes.FindFirst<SpawnRoleSkillSelectionMenu>()!.Object.GetAllBelow<SpawnRoleSkillSelectionElement>()
                .Single(skill => skill.NameText.Value == name);
            // The menu was opened before the change and still offers the skill, which is the
            // situation to test.
            Assert.True(chosen.CanAddSkill);
            other.Send(new UpdateWorldObjectDataPartial(pacifist, change));
            // The change must have reached this client before the skill is chosen. Otherwise both
            // additions would merely cross.
            other.Settle();
            run.Settle();
            chosen.AddSkill();
            run.Settle();
            run.Frames(30);
        }
    }

    /// <summary>Nothing happened, because the rows have templates of their own, which don't know the opened window.</summary>
    [Fact]
    public void SkillsEditor_InfoPressed_DescribesSkill()
    {
        run.Join("One", QBGameMode.Edit);
        run.Frames(5);
        Scenes.FindFirst<SettingsFactory>()!.CreateSettingsDialog(pacifist);
        Scenes.FindFirst<SpawnRoleEditorMenu>()!.OnSkillsEditPressed();
        var editor = Scenes.FindFirst<SpawnRoleSkillsEditor>()!;
        // The class already has skills, so there is a row with such a button.
        editor.Object.GetBelow<SpawnRoleSkillInfoButton>()!.ShowInfo();
        Assert.True(editor.CantAddSkillInfoTextBubble.IsActive);
        editor.AddSkillPressed(SkillCategory.Tactical);
        var chooser = Scenes.FindFirst<SpawnRoleSkillSelectionMenu>()!;
        // The chooser has its own bubble, which must be used instead of the editor's.
        chooser.Object.GetBelow<SpawnRoleSkillInfoButton>()!.ShowInfo();
        Assert.True(chooser.InfoTextBubble.IsActive);
    }

    /// <summary>The slider jumped back when the server had saved the new skill.</summary>
    [Fact]
    public void SkillsEditor_ValueChangedBeforeSkillIsSaved_KeepsValue()
    {
        run.Join("One", QBGameMode.Edit);
        run.Frames(5);
        Scenes.FindFirst<SettingsFactory>()!.CreateSettingsDialog(pacifist);
        Scenes.FindFirst<SpawnRoleEditorMenu>()!.OnSkillsEditPressed();
        var editor = Scenes.FindFirst<SpawnRoleSkillsEditor>()!;
        // Searched again each time, because the row can be replaced when the server's data
        // arrives.
        SkillSetting Row() => editor.Object.GetAllBelow<SkillSetting>().Single(row => row.NameText.Value == "Speed");
        // The server can't confirm the skill inside this block, so the slider is certain to move
        // first.
        using (run.PauseRoom())
        {
            editor.AddSkillPressed(SkillCategory.Tactical);
            Scenes.FindFirst<SpawnRoleSkillSelectionMenu>()!.Object.GetAllBelow<SpawnRoleSkillSelectionElement>()
                .Single(skill => skill.NameText.Value == "Speed").AddSkill();
            run.Frames(2);
            Row().Slider.Value = 140;
        }
        // Now the confirmation arrives with the original value of the skill, and must not replace
        // 140.
        run.Settle();
        run.Frames(2);
        Assert.Equal((140, "140"), (Row().Slider.Value, Row().InputField.Value));
        // Sends the value.
        Scenes.FindFirst<UIStack>()!.PopGroups(UIGroupFlags.InventoryUI);
        // Asks the server itself, since the client would show 140 even if it had never been sent.
        run.Until(() => run.AskServer(world => world.Find(pacifist)!.Data![AvatarSettings]) is DataDictionary skills
            && skills[SuperSpeed] is 140);
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void RoleChange_SeveralRoles_ResetsStateAndSkills()
    {
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        // Collects each change, so the last entry is the current health as the screen was told.
        var health = new List<float>();
        Seen.Health.OnChange += health.Add;

        Become(tank);
        Assert.Equal((150, 150f), (Seen.MaxHealth.Value, Seen.Health.Value));
        // The figure of a class is hidden while the player uses it, and comes back after a switch.
        Assert.False(FigureOf(tank).ActiveSelf);
        Hurt(40);
        // The class takes half the damage: 150 - 40 / 2 = 130.
        Assert.Equal(130, health[^1]);
        // The class has unlimited ammo.
        run.Settle();
        // The weapon is given on the server, so the test waits until it is in the hand.
        run.Equip(Avatar, AvatarItemType.SixShooter);
        run.Until(() => Avatar.CurrentPickup.OrNull() is { Type: AvatarItemType.SixShooter });
        int ammo = Avatar.CurrentPickup!.Quantity;
        Input.FeedKey(Key.MouseLeft, true);
        // Holds the button long enough for several shots.
        run.Frames(100);
        Input.FeedKey(Key.MouseLeft, false);
        Assert.Equal(ammo, Avatar.CurrentPickup!.Quantity);

        Become(pacifist);
        // The maximum of 150 must not carry over from the previous class, nor the lost health.
        Assert.Equal((100, 100f), (Seen.MaxHealth.Value, Seen.Health.Value));
        Assert.True(FigureOf(tank).ActiveSelf);
        Assert.False(Seen.PickupItemIsInHand.Value);
        // This class can neither use weapons nor collect pickups, so both are refused and leave no
        // modifiers behind.
        Assert.False(Avatar.Equipable.Equip(AvatarItemType.SixShooter));
        Assert.False(Avatar.Equipable.Equip(AvatarItemType.NinjaRun));
        Assert.Empty((DataDictionary)Avatar.Modifiers.Value!);

        // The player dies and then switches to the default class.
        var sign = SceneObject.Create("Sign");
        // Used to see whether objects that depend on play mode notice the death and not just the
        // mode of the screen.
        sign.Add(new EnableOnlyInPlayMode());
        run.Frames(2);
        Assert.True(sign.ActiveSelf);
        // More than any class here can survive.
        Hurt(1000);
        Assert.Equal(SpawnRoleModeType.Dead, Seen.SpawnRoleMode.Value);
        run.Frames(2);
        Assert.False(sign.ActiveSelf);
        Player.SetActiveSpawnRole(Player.DefaultSpawnRoleId);
        run.Until(() => Player.WoId == Player.DefaultSpawnRoleId);
        Assert.Equal(SpawnRoleModeType.Playing, Seen.SpawnRoleMode.Value);
        Hurt(10);
        // The default class has no protection, so 100 - 10 = 90. This would be 95 with the skill
        // of the first class.
        Assert.Equal(90, health[^1]);
        // Former avatars must be removed from the world. Those without an owner don't count, since
        // they don't belong to a player.
        run.Until(() =>
            QBGameControllerBase.WOCM.WorldObjects.Values.Count(
                wo => wo.WorldObjectType == WorldObjectType.PlayModeAvatar && wo.OwnerActorNr > 0) == 1);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The button was offered, but nothing happened.</summary>
    [Fact]
    public void Pickup_WithPrice_IsOnlyOfferedToClassesThatCanTakeIt()
    {
        // The gun costs 10 coins and stands where the classes are, above the ground.
        run.RestartWith(() =>
        {
            var world = WithRoles();
            world.Create(WorldObjectType.PickupItemSpawner, world.Root.Id, place,
                data: new() { { "itemType", (int)AvatarItemType.CenterGun }, { "variantId", 0 }, { "gameCoinAmount", 10 } });
            return world;
        });
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        // The player needs money, or the gun wouldn't be offered to any class.
        QBGameControllerBase.Game.GameCoinManager.GameCoinCollect();
        var gun = QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.PickupItemSpawner).Single();
        // Begins with the class that can't collect anything, so the button must also appear after
        // a switch.
        foreach (var (role, isOffered) in ((int, bool)[])[(pacifist, false), (tank, true)])
        {
            Become(role);
            // Keeps the avatar from falling away from the gun during the following frames.
            Avatar.RigidBody.IsMovementLocked = true;
            Avatar.SetTransform(gun.WorldPosition, Quaternion.Identity);
            run.Frames(20);
            Assert.Equal(isOffered, Scenes.FindFirst<DesktopInGameGUIController>()!.Use.ActiveSelf);
        }
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>With a slow connection, players can close the menu and choose again.</summary>
    [Fact]
    public void RoleChange_AnotherRoleChosenBeforeResponse_PlaysLastOne()
    {
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        // Neither call waits for a response, so the second choice is made while the first is still
        // on its way.
        Player.CreateSpawnRole(pacifist);
        Player.CreateSpawnRole(tank);
        run.Settle();
        run.Frames(5);
        // A maximum of 150 identifies the class chosen last, since the other one has 100.
        Assert.Equal((150, SpawnRoleModeType.Playing), (Seen.MaxHealth.Value, Seen.SpawnRoleMode.Value));

        // The player already had the default class when choosing it, but another one was on its way.
        Player.SetActiveSpawnRole(Player.DefaultSpawnRoleId);
        run.Until(() => Player.WoId == Player.DefaultSpawnRoleId);
        Player.CreateSpawnRole(tank);
        // WoId is still that of the default class here. The switch must not take this as done,
        // because the pending class would replace it afterwards.
        SceneObject.Create("Menu").Add(new SpawnRoleSwitch()).Take(SpawnRole.Of(Player.Team).Find(static role => role.IsUsual)!, Player.Team);
        run.Settle();
        run.Frames(5);
        Assert.Equal((100, SpawnRoleModeType.Playing), (Seen.MaxHealth.Value, Seen.SpawnRoleMode.Value));

        // The second response used to return the player to the lobby.
        Become(tank);
        // Both requests name the same class, so the second response brings no change and must
        // leave the player in the game.
        for (int i = 0; i < 2; i++)
            Player.SetActiveSpawnRole(Player.DefaultSpawnRoleId);
        run.Settle();
        run.Frames(5);
        Assert.Equal((100, SpawnRoleModeType.Playing), (Seen.MaxHealth.Value, Seen.SpawnRoleMode.Value));
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The menu reported the first rejection for the second class, and stayed open when the player had it.</summary>
    [Fact]
    public void RoleMenu_EarlierRoleRejected_ClosesWithChosenOne()
    {
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        var menu = SceneObject.Create("Menu");
        Scenes.FindFirst<UIStack>()!.Push(menu, UIPushOption.Blocking, null, UIGroupFlags.InventoryUI);
        // Both requests are sent before either is answered, so the rejection arrives while the
        // menu waits for the second class.
        using (run.PauseRoom())
        {
            // No object in this small world has such an id, so the server must reject it.
            const int NoRole = 1_000_000;
            Player.CreateSpawnRole(NoRole);
            menu.Add(new SpawnRoleSwitch()).Take(SpawnRole.Of(Player.Team).Find(role => role.Id == tank)!, Player.Team);
        }
        // The menu closes only once the class it waits for has arrived.
        run.Until(() => menu == null);
        Assert.Equal(150, Seen.MaxHealth.Value);
        // The rejection belongs to a choice that was given up, so the player isn't told.
        Assert.Null(Scenes.FindFirst<NotificationPopup>());
    }

    /// <summary>A builder who had removed all teams remained without one, and had nowhere to respawn.</summary>
    [Fact]
    public void Playtest_NewTeamsAfterAllWereRemoved_BuilderJoinsOne()
    {
        run.Join("One", QBGameMode.Edit);
        run.Frames(5);
        var requests = QBGameControllerBase.OperationRequests;
        // The guard is the only class with a team. Without it and the start points of both teams,
        // no team is left.
        SetTeam(guard, QBTeam.None);
        // Copied to an array first, because the requests change the collection during the loop.
        foreach (var spawn in QBGameControllerBase.WOCM.WorldObjects.Values.Where(static thing =>
            thing.WorldObjectType is WorldObjectType.SpawnPointBlue or WorldObjectType.SpawnPointRed).ToArray())
            requests.UnregisterWorldObject(spawn.Id);
        // The builder has to be without a team before new ones appear, or the test would begin in
        // the wrong state.
        run.Until(() => Player.Team == QBTeam.None);
        SetTeam(guard, QBTeam.Green);
        SetTeam(tank, QBTeam.Yellow);
        SetTeam(pacifist, QBTeam.Yellow);
        run.Until(() => QBGameControllerBase.Game.TeamManager.TeamCount == 2);
        // Starts the playtest with its key, held for two frames so that it is noticed.
        Input.FeedKey(Key.P, true);
        run.Frames(2);
        Input.FeedKey(Key.P, false);
        run.Until(() => Player.Team is QBTeam.Green or QBTeam.Yellow, seconds: 10);
        // Having a team is not enough, it also needs a place to start.
        Assert.NotNull(QBGameControllerBase.WOCM.GetValidSpawnPoint());
        Assert.Empty(run.TakeErrors());

        void SetTeam(int role, QBTeam team) => requests.UpdateWorldObjectDataPartial(role, "team", (int)team);
    }

    [Fact]
    public void TeamChange_CustomRole_StartsAtNewTeam()
    {
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        // The guard belongs to the blue team, so the player joins that first.
        QBGameControllerBase.OperationRequests.SetTeam(QBTeam.Blue);
        run.Until(() => Player.Team == QBTeam.Blue);
        Become(guard);
        // A custom class starts where it stands, not at the start of its team.
        Assert.InRange(Vector3.Distance(place, Avatar.WorldPosition), 0, 3);
        // The avatar of the default class still exists on the client. It is moved to a known
        // place, so that any later command to it would show.
        var former = (QBAvatarLocal)QBGameControllerBase.WOCM.GetWorldObjectClient(Player.DefaultSpawnRoleId)!;
        former.SetTransform(place, Quaternion.Identity);
        QBGameControllerBase.OperationRequests.SetTeam(QBTeam.Red);
        run.Until(() => Player.Team == QBTeam.Red);
        // The player still has the blue class, but must now start with the red team, which is well
        // away from the place of the class.
        QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.SetToSpawnPoint();
        Assert.InRange(Vector3.Distance(place, Avatar.WorldPosition), 10, 100);
        // The previous avatar no longer receives commands.
        Assert.Equal(place, former.WorldPosition);
    }

    /// <summary>The former avatar had touched it first, and the client waited for an answer that never came.</summary>
    [Fact]
    public void Weapon_AtStartOfNewTeam_IsTakenAfterClassChange()
    {
        // Set while the server builds the world, and then used by the test to compare positions.
        var start = Vector3.Zero;
        run.RestartWith(() =>
        {
            var world = WithRoles();
            start = world.Objects.First(static point => point.WorldObjectType == WorldObjectType.SpawnPointRed).Position;
            // Placed so that an avatar touches the gun as soon as it arrives at the red start.
            world.Create(WorldObjectType.PickupItemSpawner, world.Root.Id, start + Vector3.UnitY,
                data: new() { { "itemType", (int)AvatarItemType.CenterGun }, { "variantId", 0 } });
            return world;
        });
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        QBGameControllerBase.OperationRequests.SetTeam(QBTeam.Blue);
        run.Until(() => Player.Team == QBTeam.Blue);
        Become(guard);
        // The team, the class and the position change before the server answers, so the former
        // avatar is the one that arrives at the gun.
        using (run.PauseRoom())
        {
            // Like the play button for teams without classes.
            TeamMenu.Join(Player, QBTeam.Red);
            Player.SetActiveSpawnRole(Player.DefaultSpawnRoleId);
            QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.SetToSpawnPoint();
            Assert.InRange(Vector3.Distance(start, Avatar.WorldPosition), 0, 2);
            // Gives the former avatar time to touch the gun while its replacement is still on the
            // way.
            run.Frames(20);
        }
        run.Until(() => Player.WoId == Player.DefaultSpawnRoleId);
        // The new avatar has to ask for the gun itself, even though the former one already did.
        run.Until(() => Avatar.CurrentPickup.OrNull()?.Type == AvatarItemType.CenterGun, seconds: 10);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The shooter's client doesn't know the new class yet. The shooter got a kill, although the player continued.</summary>
    [Fact]
    public void RoleChange_FormerAvatarIsShot_PlayerContinues()
    {
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        using var other = SimulatedClient.Join(run.Server, "Two");
        // The other player must be in the game and hold the weapon, so that the hit is one the
        // server can accept.
        other.SetMode(SpawnRoleModeType.Playing);
        run.AskServer(world => SimulatedClient.Arm(world, other.AvatarId, AvatarItemType.RailGun));
        other.Stand(Avatar.WorldPosition + 3 * Vector3.UnitY);
        // Kept before the switch, because the shooter still aims at this avatar.
        int former = Player.WoId;
        Become(tank);
        other.Send(new CallWorldObject(former,
            new ParameterTable { { 0, new InteractionData(InteractionPackageType.RailGunHit).ToByteArray() } }));
        // Once the hit comes back, the server has passed it on. Without this wait, a missing kill
        // could mean that nothing had happened yet.
        other.Await<WorldObjectCalled>(hit => hit.Object == former);
        run.Settle();
        run.Settle();
        other.Settle();
        // The player already has another avatar, so the end of the former one is not a kill.
        Assert.DoesNotContain(other.Received<GameMsgPosted>(), static news => news.Type == QBGameMsgType.AvatarKilled);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>
    /// Switches to a custom class and returns when the player has its avatar. It waits for a
    /// different WoId, so it can't be used for requests that are expected to be rejected or
    /// replaced by a later one.
    /// </summary>
    void Become(int role)
    {
        int before = Player.WoId;
        Player.CreateSpawnRole(role);
        run.Until(() => Player.WoId != before);
        // The other components need a few frames to take over the new avatar.
        run.Frames(5);
    }

    /// <summary>
    /// The figure that stands in the world for a class, not the avatar of a player who uses it.
    /// </summary>
    static SceneObject FigureOf(int role) =>
        ((QBAvatarSpawnRoleCreator)QBGameControllerBase.WOCM.GetWorldObjectClient(role)!).AvatarPrototype!.SceneObject;

    /// <summary>
    /// Takes the damage before skills are applied, and names no attacker, so the result depends
    /// only on the class.
    /// </summary>
    static void Hurt(float damage) => Avatar.InteractableLocal.TakeDamage(damage, null, PlayerKilledByType.Environmental);

    /// <summary>
    /// Adds the classes to the small island and stores their ids. It is also called by tests that
    /// restart with further objects, so those have the same classes.
    /// </summary>
    Server.World WithRoles()
    {
        var world = SmallIsland.Create();
        // Has 150 health, halves damage and never runs out of ammo. The numbers expected in the
        // tests follow from these values.
        tank = Role((MaxHealth, 150), (DamageReduction, 50), (EndlessAmmo, true));
        pacifist = Role((UnableToEquipWeapons, true), (UnableToCollectPickups, true));
        // The only class with a team and the only one without skills. Tests of team changes rely
        // on both the team and the place.
        guard = RoleBodies.CreateRole(world, place, Quaternion.Identity, QBTeam.Blue, body: 2).Id;
        return world;

        // Classes without a team can be chosen by either side, so the tests needn't care which one
        // the player got.
        int Role(params (string, object)[] skills) =>
            RoleBodies.CreateRole(world, place, Quaternion.Identity, QBTeam.None, body: 2, skills: skills).Id;
    }
}
