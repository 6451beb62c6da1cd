/*
 * Checks how the local player and the showroom's machines affect each other, including the use
 * icon and the coins paid. The constructor joins a server and leaves the lobby. A test then finds
 * an object by place, type or link, puts the avatar there with Stand, presses use through Hands,
 * and runs frames until the expected state arrives. Uses and payments take effect on the client
 * before the server confirms or rejects them, so some tests change the room through Switch or
 * AskRoom just before a local use.
 */
using System.Numerics;
using Pavuro.Client.Avatars;
using Pavuro.Client.Flow;
using Pavuro.Client.GameModes;
using Pavuro.Client.Goals;
using Pavuro.Client.Logic;
using Pavuro.Client.Npcs;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Content;
using Pavuro.Engine;
using Pavuro.Model;
using Pavuro.Server;
using Pavuro.Server.Tests;

namespace Pavuro.Client.Tests.Logic;

/// <summary>A player, with the machines of the showroom.</summary>
public sealed class MachinesTest : IDisposable
{
    readonly RunningGame run = new(options => options.SampleWorld = Showroom.Create);

    /// <summary>
    /// The order matters: the play mode UI is accessed only after the client has been initialized.
    /// xUnit creates an instance per test case, so each case starts with its own game and an
    /// unchanged showroom.
    /// </summary>
    public MachinesTest()
    {
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
    }

    /// <summary>
    /// Looked up on each access, so that the tests don't hold on to an avatar. It requires a joined
    /// player.
    /// </summary>
    static QBAvatarLocal Avatar => QBGameControllerBase.LocalPlayer.PlayAvatar!;

    /// <summary>
    /// Use returns whether the press was accepted. Passed to run.Until, it is pressed repeatedly
    /// until that happens, which also covers the time the handler needs to notice the object after
    /// Stand.
    /// </summary>
    static UseInteractorHandler Hands => Avatar.SceneObject.Get<UseInteractorHandler>()!;

    public void Dispose() => run.Dispose();

    [Fact]
    public void Lever_Used_SwitchesLightAndFireAndChecksPrice()
    {
        var lever = Nearest<UseLever>(new(-15, 2, 160));
        // The lever's outputs include one light and one fire, so both can be found through its
        // links.
        var lamp = (QBPointLightObject)Linked<QBPointLight>(lever).Component!;
        Stand(new(-15, 2.1f, 158.5f));
        // The light is on until the first signal arrives.
        run.Until(() => !lamp.PointLight.Enabled);
        run.Until(Hands.Use);
        // The second use has no effect until the server has responded to the first.
        Assert.True(Hands.Use());
        // The light shows that the signal went through the logic and came back, while the
        // receiver's IsFiring shows the state of the lever itself.
        run.Until(() => lamp.PointLight.Enabled);
        Assert.True(lever.InputSignalReceiver is PlayerInputLogic { IsFiring: true });

        // The lever still fires from the use above, so the fire must burn and hurt the player who
        // stands in it.
        var fire = Linked<QBFire>(lever);
        Stand(fire.WorldPosition with { Y = 2.1f });
        run.Until(() => Avatar.Health.Value < 95);

        Stand(new(-15, 2.1f, 158.5f));
        run.Frames(20);
        // Sets two requirements at once, coins and a level. The player meets neither, so the use
        // must fail and the notification must show 2 active requirements.
        lever.PartialUpdateWOData(new() { { "gameCoinAmount", 20 }, { "levelAmount", 1 } });
        run.Frames(5);
        var sign = Scenes.FindFirst<DesktopInGameGUIController>()!.Use;
        Assert.True(sign.IsActive);
        Assert.False(Hands.Use());
        // The notification about missing requirements replaces the icon.
        run.Until(() => !sign.IsActive);
        Assert.Equal(2, lever.SceneObject.GetBelow<UseInteratorVisualization>()!.Requirements.Count(requirement => requirement.IsActive));
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void UseLever_NewRound_HandleReturnsToStart()
    {
        var lever = Nearest<UseLever>(new(-15, 2, 160));
        var handle = ((UseLeverObject)lever.Component!).PlateButton;
        Stand(new(-15, 2.1f, 158.5f));
        run.Until(Hands.Use);
        run.Until(() => lever.InputSignalReceiver is PlayerInputLogic { IsFiring: true });
        Assert.True(handle.IsDown);
        // The change of state goes straight to the client's listener, so this checks how the
        // client resets the handle without a new round on the server.
        QBGameControllerBase.Game.NetworkGameStateListener.ChangeState(QBGameStateType.Round, QBNetworkGame.ServerTimeInMilliSeconds,
            20_000,
            fromSnapshot: false);
        run.Until(() => !handle.IsDown);
    }

    /// <summary>Both players used to pay, although only one of them moved the lever.</summary>
    [Fact]
    public void PricedLever_OtherPlayerIsFaster_ReturnsCoins()
    {
        var lever = Nearest<UseLever>(new(-15, 2, 160));
        // The ranges below follow from this price: 100 coins less 30 leave 70, and up to 10 more
        // allow for the coins that players earn over time.
        lever.PartialUpdateWOData(new() { { "gameCoinAmount", 30 } });
        var coins = QBGameControllerBase.Game.GameCoinManager;
        coins.GameCoinChestCollect(100);
        Stand(new(-15, 2.1f, 158.5f));
        run.Frames(40);
        // The room switches the lever just before the local use, so the use comes too late. The
        // client doesn't know that yet: it accepts the use and takes the price at once.
        Switch(lever, true);
        Assert.True(Hands.Use());
        Assert.InRange(coins.GameCoinAmount, 70, 80);
        run.Settle();
        run.Until(() => lever.InputSignalReceiver is PlayerInputLogic { IsFiring: true });
        // The whole price must come back after the rejection. Coins earned over time could not
        // make up for 30 within 5 s.
        run.Until(() => coins.GameCoinAmount >= 100, seconds: 5);
        // Without a competitor, the price is paid once.
        run.Until(Hands.Use);
        // The lever was left on by the other player, so this successful use switches it off.
        run.Until(() => lever.InputSignalReceiver is PlayerInputLogic { IsFiring: false });
        run.Settle();
        run.Frames(20);
        // Checked only after the answer had time to arrive, so that both a late refund and a
        // second payment would be noticed.
        Assert.InRange(coins.GameCoinAmount, 70, 80);

        // A third player switches it back, so the local player uses it again before the first rejection arrives.
        Switch(lever, true);
        Assert.True(Hands.Use());
        // Stands in for the message that the lever is off again. It allows a second use while the
        // first is still unanswered, so two prices are open: 70 - 60 = 10.
        lever.OnIsFiringChanged(isFiring: false);
        Assert.True(Hands.Use());
        Assert.InRange(coins.GameCoinAmount, 10, 20);
        // Both prices must be returned. A single refund would only lead to about 40 to 50 coins.
        run.Until(() => coins.GameCoinAmount >= 70, seconds: 5);
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void UseIcon_PlayerDiesOrLeaves_IsHidden()
    {
        var (sign, commands) = (Scenes.FindFirst<DesktopInGameGUIController>()!.Use,
            QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode);
        Vector3 lever = new(-15, 2.1f, 158.5f);
        Stand(lever);
        run.Until(() => sign.IsActive);
        // The avatar stays at the lever, so the icon can't disappear because of the distance.
        commands.SetToDeadMode();
        run.Until(() => !sign.ActiveSelf);
        commands.EnterPlayingState();
        Stand(lever);
        run.Until(() => sign.IsActive);

        // The player leaves while the icon is visible and comes back about 12 units away from the
        // lever. An icon that was kept through the lobby would still be there at the end.
        QBGameControllerBase.PlayModeUI!.InLobbyState = true;
        commands.RemoveFromGame();
        run.Frames(5);
        commands.EnterPlayingState();
        Stand(new(-7, 2.1f, 150));
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        run.Until(() => !sign.ActiveSelf);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>It used to cover hints, such as how to remove cubes with the cube gun.</summary>
    [Fact]
    public void UseIcon_HintVisible_IsAboveIt()
    {
        var sign = Scenes.FindFirst<DesktopInGameGUIController>()!.Use;
        // For objects behind the player, it is at the bottom of the screen.
        Avatar.SetTransform(new(-15, 2.1f, 158.5f), Rotations.AngleAxis(180, Vector3.UnitY));
        Avatar.ResetView();
        run.Until(() => sign.IsActive);
        NotificationController.PushNoticationInstruction("Hold shoot button to remove cubes.", NotificationLifetime.High);
        run.Frames(3);
        var hint = sign.Get<InteractionPrompt>()!.Hints.ContentHolder.Rect;
        // Y grows upwards on the screen. The hint's upper edge must be below the icon's lower
        // edge, and at least 10 above the hint's own position, so that an empty hint can't pass.
        Assert.InRange(hint.ToScreen(hint.Max).Y, hint.ScreenPosition.Y + 10, sign.Rect.ToScreen(sign.Rect.Min).Y);
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void ShootableButton_Hit_IsActiveForLimitedTime()
    {
        var button = Nearest<ShootableButton>(new(9, 3, 162));
        var target = ((ShootableButtonObject)button.Component!).TargetCollider3D;
        var handler = button.InteractionDataHandlerBase!;
        // The server must know about the weapon before the hit is reported, because the button
        // fires only after the hit has gone through the logic.
        run.AskServer(world => SimulatedClient.Arm(world, Avatar.Id, AvatarItemType.RailGun));
        // Local damage, such as fire, has no effect.
        Assert.False(handler.HandleInteraction(new(InteractionPackageType.ProximityDamageAndImpulse), local: true));
        Assert.True(handler.HandleInteraction(new(InteractionPackageType.RailGunHit), local: false));
        run.Until(() => button.InputSignalReceiver is PlayerInputLogic { IsFiring: true });
        // The collider is off while the button fires, so shots can't hit it during that time.
        Assert.False(target.Enabled);
        // Another player's shot may arrive late.
        button.ReceiveInteractionPackage(new(InteractionPackageType.RailGunHit), QBGameControllerBase.LocalPlayer);
        // The late hit must not keep the button busy: when the target can be hit again, the signal
        // must have ended as well.
        run.Until(() => target.Enabled);
        Assert.False(button.InputSignalReceiver is PlayerInputLogic { IsFiring: true });
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void PressurePlate_PlayerOnIt_HidesLinkedWallTemporarily()
    {
        var plate = Nearest<QBPressurePlate>(new(-7, 2, 160));
        var model = ((QBPressurePlateObject)plate.Component!).PlateModel;
        // The wall is recognized as the only cube model with links. Single throws if the showroom
        // gets another one.
        var wall = QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.CubeModel).OfType<QBCubeModelInstance>()
            .Single(wo => wo.ObjectLinkRefs.Count > 0);
        Assert.True(IsThere());
        Stand(new(-7, 2.3f, 160));
        run.Until(() => !IsThere());
        // IsDown changes at once, but the model moves gradually, so its height is checked too.
        run.Until(() => model.IsDown && model.Transform.LocalPosition.Y < -0.2f);
        Stand(new(-7, 2.1f, 150));
        run.Until(() => !model.IsDown);
        // The wall must outlast the signal: it is still hidden when the plate has risen, and
        // returns only some time later.
        Assert.False(IsThere());
        run.Until(IsThere);
        Assert.Empty(run.TakeErrors());

        bool IsThere() => wall.ChunkInstances.First().Value.SceneObject.IsActive;
    }

    [Fact]
    public void PricedPressurePlate_UsedAgain_CostsNothing()
    {
        // The showroom has one plate with a price. The test replaces the amount, so that the
        // ranges below don't depend on the showroom's value.
        var plate = QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBPressurePlate>()
            .Single(wo => wo.Data!.ContainsKey("gameCoinAmount"));
        plate.PartialUpdateWOData(new() { { "gameCoinAmount", 30 } });
        var coins = QBGameControllerBase.Game.GameCoinManager;
        coins.GameCoinChestCollect(100);
        Stand(plate.WorldPosition + 0.3f * Vector3.UnitY);
        // Standing on a plate with a price isn't enough to press it; the player has to confirm the
        // payment with use.
        run.Until(Hands.Use);
        run.Until(() => plate.InputSignalReceiver is PlayerInputLogic { IsFiring: true });
        // While the plate is held down by the player who paid, another use is refused and takes
        // nothing.
        Assert.False(Hands.Use());
        // Players also earn a coin every 2 s.
        Assert.InRange(coins.GameCoinAmount, 70, 80);
        // Leaving ends what was paid for. The next visit costs the price again: 100 - 30 - 30 =
        // 40, plus earned coins.
        Stand(plate.WorldPosition + 5 * Vector3.UnitX);
        run.Until(() => plate.InputSignalReceiver is PlayerInputLogic { IsFiring: false });
        Stand(plate.WorldPosition + 0.3f * Vector3.UnitY);
        run.Until(Hands.Use);
        Assert.InRange(coins.GameCoinAmount, 40, 50);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>Players with a slow connection used to pay again, because they saw the plate rise after they had paid.</summary>
    [Fact]
    public void PricedPressurePlate_OtherPlayerLeavesMeanwhile_IsPaidOnce()
    {
        var plate = QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBPressurePlate>()
            .Single(wo => wo.Data!.ContainsKey("gameCoinAmount"));
        plate.PartialUpdateWOData(new() { { "gameCoinAmount", 30 } });
        var coins = QBGameControllerBase.Game.GameCoinManager;
        coins.GameCoinChestCollect(100);
        // Another player holds the plate down first, so the local player arrives at a plate that
        // already fires.
        Switch(plate, true);
        Stand(plate.WorldPosition + 0.3f * Vector3.UnitY);
        run.Until(() => plate.InputSignalReceiver is PlayerInputLogic { IsFiring: true });
        run.Frames(20);

        // The room releases the plate, but the client still sees it pressed when the player pays.
        // The release arrives after the payment and must not make the player pay again.
        Switch(plate, false);
        Assert.True(Hands.Use());
        run.Settle();
        run.Frames(20);
        // The plate must now be held by the local player's payment, although the other player has
        // left.
        Assert.True(plate.InputSignalReceiver is PlayerInputLogic { IsFiring: true });
        Assert.False(Hands.Use());
        Assert.InRange(coins.GameCoinAmount, 70, 80);

        // The server rejects the next visit.
        Stand(plate.WorldPosition + 5 * Vector3.UnitX);
        run.Until(() => plate.InputSignalReceiver is PlayerInputLogic { IsFiring: false });
        // Written to the room's data directly, so the client still considers the requirement met.
        // It accepts the use and pays, and the server then refuses.
        run.AskRoom(room => room.World.Find(plate.Id)!.Data!["levelAmount"] = 50);
        Stand(plate.WorldPosition + 0.3f * Vector3.UnitY);
        run.Until(Hands.Use);
        // The second payment left 40 to 50 coins, so 70 can be reached in time only with the
        // refund.
        run.Until(() => coins.GameCoinAmount >= 70, seconds: 5);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The icon disappeared, although only the use button helped.</summary>
    [Theory]
    [InlineData(WorldObjectType.PressurePlate)]
    [InlineData(WorldObjectType.Teleporter)]
    [InlineData(WorldObjectType.CheckPoint)]
    public void UseIcon_PlayerMeetsRequirementWhileWaiting_StaysUntilUse(WorldObjectType type)
    {
        var thing = QBGameControllerBase.WOCM.GetWorldObjectsByType(type)[0];
        var sign = Scenes.FindFirst<DesktopInGameGUIController>()!.Use;
        // Level 50 is out of reach for the player and level 1 is not. The change between them
        // happens while the player stands still, so nothing but the use may remove the icon.
        thing.PartialUpdateWOData(new() { { "levelAmount", 50 } });
        Stand(thing.WorldPosition + 0.3f * Vector3.UnitY);
        run.Until(() => sign.IsActive);
        thing.PartialUpdateWOData(new() { { "levelAmount", 1 } });
        run.Frames(5);
        Assert.True(sign.IsActive);
        Assert.True(Hands.Use());
        run.Until(() => !sign.IsActive);
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void Teleporter_PlayerEnters_MovesThemOnlyOneWay()
    {
        var teleporter = Nearest<QBTeleporter>(new(0, 2, 144));
        var target = teleporter.Target!;
        // The two ends refer to each other, which is why the way back can be tested from the
        // target.
        Assert.Equal(teleporter, target.Target);
        Stand(teleporter.WorldPosition);
        Until(() => TeleportAvatar.IsRunning);
        Until(() => !TeleportAvatar.IsRunning);
        Assert.Equal(target.WorldPosition.Z, Avatar.WorldPosition.Z, 0.1f);
        // The player now stands on the other end. Arriving must not count as entering, or they
        // would be sent back and forth forever.
        run.Frames(50);
        Assert.False(TeleportAvatar.IsRunning);
        // Stepping off by 3 units and returning counts as entering again.
        Stand(target.WorldPosition + new Vector3(3, 0, 0));
        run.Frames(20);
        Stand(target.WorldPosition);
        Until(() => TeleportAvatar.IsRunning);
        Until(() => !TeleportAvatar.IsRunning);

        // With a price, players must press the use button, even where they have just arrived.
        QBGameControllerBase.Game.GameCoinManager.GameCoinChestCollect(100);
        foreach (var end in (QBTeleporter[])[teleporter, target])
            end.PartialUpdateWOData(new() { { "gameCoinAmount", 10 } });
        Stand(teleporter.WorldPosition + new Vector3(3, 0, 0));
        run.Frames(20);
        Stand(teleporter.WorldPosition);
        run.Frames(20);
        Assert.False(TeleportAvatar.IsRunning);
        // The first use leads to the target and the second one back, without stepping off in
        // between. 100 coins are enough for both prices of 10.
        for (int way = 0; way < 2; way++)
        {
            Until(Hands.Use);
            Until(() => !TeleportAvatar.IsRunning);
        }
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The camera came closer until the player could move again.</summary>
    [Fact]
    public void Teleporter_GiantEnters_StaysLarge()
    {
        Avatar.InteractableLocal.AddModifier(AvatarModifierPackageType.Enlarged, -1);
        Stand(Nearest<QBTeleporter>(new(0, 2, 144)).WorldPosition);
        Until(() => TeleportAvatar.IsRunning);
        // Keeps the lowest height of the whole teleport, so even a single frame at normal size
        // fails. Enlarged players are twice as tall.
        float height = float.MaxValue;
        run.Until(() =>
        {
            height = MathF.Min(height, Avatar.RigidBody.Controller.Height);
            return !TeleportAvatar.IsRunning;
        });
        Assert.Equal(2 * AvatarMotor.Height, height, 0.01f);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>After an interruption, the end of the round and the beginning of the next one arrive together.</summary>
    [Fact]
    public void Teleporter_NextRoundBeginsWhileFadingOut_ReturnsNoCoinsOfFormerRound()
    {
        var teleporter = Nearest<QBTeleporter>(new(0, 2, 144));
        teleporter.PartialUpdateWOData(new() { { "gameCoinAmount", 90 } });
        var coins = QBGameControllerBase.Game.GameCoinManager;
        coins.GameCoinChestCollect(100);
        Stand(teleporter.WorldPosition);
        run.Until(Hands.Use);
        // Both messages are sent within one call to the room, so that the client handles them
        // together while the teleport is still running.
        run.AskRoom(room =>
        {
            room.Broadcast(new GameStateChanged(QBGameStateType.RoundEnded, room.Time, 10_000));
            room.StartRound();
            return true;
        });
        run.Until(() => !TeleportAvatar.IsRunning);
        // 100 coins less 90 leave about 10. A refund from the former round would give 100 or more.
        Assert.InRange(coins.GameCoinAmount, 0, 20);
    }

    [Fact]
    public void Teleporter_PlayerDiesWhileFadingOut_ReturnsPriceAndOtherEndStillWorks()
    {
        var teleporter = Nearest<QBTeleporter>(new(0, 2, 144));
        teleporter.PartialUpdateWOData(new() { { "gameCoinAmount", 30 } });
        var coins = QBGameControllerBase.Game.GameCoinManager;
        coins.GameCoinChestCollect(100);
        Stand(teleporter.WorldPosition);
        run.Until(Hands.Use);
        // The price is taken when the teleport begins, not on arrival. Death during the fade must
        // therefore bring it back.
        Assert.InRange(coins.GameCoinAmount, 70, 80);
        var commands = QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode;
        commands.SetToDeadMode();
        run.Until(() => !TeleportAvatar.IsRunning);
        Assert.InRange(coins.GameCoinAmount, 100, 110);
        commands.EnterPlayingState();
        // The interrupted teleport must not leave anything behind that blocks the next one, here
        // from the other end.
        Stand(teleporter.Target!.WorldPosition);
        Until(() => TeleportAvatar.IsRunning);
    }

    /// <summary>Players walk around the flag after a run, and may touch a teleporter next to it.</summary>
    [Fact]
    public void Teleporter_NextRunBeginsWhileFadingOut_PlayerStaysAtStart()
    {
        QBGameControllerBase.FlagDebriefingControl.StartFlagDebriefing(1000);
        Stand(Nearest<QBTeleporter>(new(0, 2, 144)).WorldPosition);
        Until(() => TeleportAvatar.IsRunning);
        QBGameControllerBase.FlagDebriefingControl.EndFlagDebriefing();
        // Taken right after the debriefing has ended, while the teleport is still fading. If the
        // teleport were completed, the player would end up far from here.
        var start = Avatar.WorldPosition;
        Until(() => !TeleportAvatar.IsRunning);
        Assert.InRange(Vector3.Distance(Avatar.WorldPosition, start), 0, 1);
    }

    [Fact]
    public void Coins_PlayerChangesTeam_AreLostAndCanBeCollectedAgain()
    {
        var (coins, chest) = (QBGameControllerBase.Game.GameCoinManager, Nearest<QBGameCoinChest>(default));
        // The second round starts with the coins lost, and shows that the chest gives coins again
        // after the change of team.
        for (int side = 0; side < 2; side++)
        {
            // Stepping away first makes sure that the player enters the chest's range anew.
            Stand(chest.WorldPosition + new Vector3(4, 0.1f, 0));
            run.Frames(20);
            Stand(chest.WorldPosition);
            // The coins are added one after the other.
            int before = coins.GameCoinAmount;
            run.Until(() => coins.GameCoinAmount >= before + 10);
            QBGameControllerBase.OperationRequests.SetTeam(QBGameControllerBase.LocalPlayer.Team == QBTeam.Red ? QBTeam.Blue : QBTeam.Red);
            run.Until(() => coins.GameCoinAmount < 10);
        }
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void ForceField_PlayerRunsIntoSentryGun_IsThrownBack()
    {
        var place = new Vector3(0, 2.1f, -8);
        Stand(place);
        run.Add<QBSentryGun>(RunningGame.FreeIds, WorldObjectType.SentryGun, position: place + new Vector3(0, 0, 5));
        Input.FeedKey(Key.W, true);
        // The player must first run towards the gun, then move backwards although the key is still
        // held. Only the force field can cause that.
        run.Until(() => Avatar.VelocityAbsolute.Z > 2);
        run.Until(() => Avatar.VelocityAbsolute.Z < -2);
        Input.FeedKey(Key.W, false);
        Assert.True(Avatar.InteractableLocal.HasModifier(AvatarModifierPackageType.NoFriction));
        // The gun is 5 units ahead of the starting point, so the player must end up more than 2
        // units from it.
        run.Until(() => Avatar.WorldPosition.Z < place.Z + 3);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>
    /// Keeps the player alive, because guns reach the teleporters. On a slow machine they hit more often between two frames.
    /// </summary>
    void Until(Func<bool> condition) => run.Until(() =>
    {
        Avatar.Health.Value = Avatar.MaxHealth.Value;
        return condition();
    });

    /// <summary>Switches a lever or plate as another player's use does.</summary>
    void Switch(PlayerInputObject input, bool isFiring) => run.AskRoom(room =>
    {
        // Changes the logic in the room itself, so the client learns of it only through later
        // messages. Tests rely on this gap to let a local use come too late.
        room.Get<Server.LogicModule>().SetFiring(room.World.Find(input.Id)!, isFiring);
        return true;
    });

    /// <summary>
    /// Moves the avatar at once, without walking there. With the identity rotation it looks along
    /// positive Z, so a lever at Z 160 is in front of a player at 158.5.
    /// </summary>
    static void Stand(Vector3 place) => Avatar.SetTransform(place, Quaternion.Identity);

    /// <summary>
    /// Without an object of this type, MinBy returns null and the caller fails on first access.
    /// </summary>
    static T Nearest<T>(Vector3 place) where T : QBWorldObjectClient =>
        QBGameControllerBase.WOCM.WorldObjects.Values.OfType<T>().MinBy(wo => Vector3.Distance(wo.WorldPosition, place))!;

    /// <summary>
    /// Follows the links from the object's output to the inputs of others. Single throws if none or
    /// several of the targets have this type.
    /// </summary>
    static T Linked<T>(QBWorldObject from) =>
        from.OutputLinkRefs.Select(link => QBGameControllerBase.WOCM.GetWorldObjectClient(link.InputWOID)).OfType<T>().Single();
}
