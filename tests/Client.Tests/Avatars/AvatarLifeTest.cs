/*
 * Follows a player's avatar through a real client session and server: leaving the lobby, moving,
 * being hit, dying, respawning and being seen by others. The constructor brings the local avatar
 * into play, and each test continues from there with its commands, its damage or fed input. Other
 * players are simulated clients on the same server, which send updates and record the messages
 * they receive. Local calls such as Hurt take effect at once, while whatever crosses the network
 * needs frames or Settle before it can be checked. The switch for revival is static, so the
 * constructor turns it off and Dispose turns it on again.
 */
using System.Numerics;
using Pavuro.Client.Accessories;
using Pavuro.Client.Avatars;
using Pavuro.Client.Cameras;
using Pavuro.Client.GameModes;
using Pavuro.Client.Progression;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Model;
using Pavuro.Server;
using Pavuro.Server.Tests;

namespace Pavuro.Client.Tests.Avatars;

/// <summary>Tests the player's avatar in a world, from the lobby to death and respawn.</summary>
public sealed class AvatarLifeTest : IDisposable
{
    readonly RunningGame run = new();

    public AvatarLifeTest()
    {
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        Assert.Equal(AvatarRuntimeState.Hidden, Avatar.CurrentState);
        // Revival is disabled, so that players really die.
        GameSetupOptions.IsReviveEnabled = false;
        // Leaving the lobby puts the avatar into play within this assignment, so no frame is
        // needed before the next check.
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        Assert.Equal(AvatarRuntimeState.Playing, Avatar.CurrentState);
    }

    /// <summary>
    /// Looked up anew at each use, so tests see the avatar that the player has at that moment. It
    /// requires a joined session.
    /// </summary>
    static QBAvatarLocal Avatar => QBGameControllerBase.LocalPlayer.PlayAvatar!;

    static AvatarCommandsPlayModeManager Commands => QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode;

    public void Dispose()
    {
        // Static state outlives the session, so later tests would otherwise run without revival.
        GameSetupOptions.IsReviveEnabled = true;
        run.Dispose();
    }

    [Fact]
    public void AvatarBody_MovedToAvatarByServer_IsHandedOverWithItsParts()
    {
        var (registry, body) = (QBGameControllerBase.WOCM, Avatar.Body!);
        var handedOver = new List<int>();
        // Subscribed before the transfers, so that no answer is missed. Each one must report
        // success and owner 0.
        registry.OnWorldObjectTransferOwnershipResponse += (_, answer) =>
        {
            Assert.Equal((0, true), (answer.OwnerActorNr, answer.Success));
            handedOver.Add(answer.WorldObjectID);
        };
        // The body leaves the avatar for the root group and returns. The answers must name the
        // body first and then its parts, each just once.
        registry.RootGroup.TransferChild(body.Id);
        Avatar.TransferChild(body.Id);
        run.Settle();
        Assert.Equal([body.Id, .. body.Children.Select(part => part.Id)], handedOver);
        Assert.True(body.Children.Any() && body.Visible);
    }

    [Fact]
    public void JumpAndFall_LocalPlayer_AreReportedAndAudible()
    {
        int jumps = 0;
        // Set up before the key is pressed, since the jump is reported only through this event.
        QBGameControllerBase.SpawnRoleDataMediatorLocal.OnJump += () => jumps++;
        run.Until(() => Avatar.IsOnFoot);
        Input.FeedKey(Key.Space, true);
        run.Until(() => jumps == 1);
        Input.FeedKey(Key.Space, false);
        // From 15 units up, the fall lasts long enough for the wind to start. The landing is
        // recognized by the sound object that appears below the audio manager.
        Avatar.SetTransform(Avatar.WorldPosition + new Vector3(0, 15, 0), Quaternion.Identity);
        var wind = Avatar.SceneObject.Get<AvatarSound>()!.Wind;
        run.Until(() => wind.IsPlaying);
        run.Until(() => QBGameControllerBase.AudioManager!.Object.Find("Landing") != null);
        Assert.Equal((true, false), (Avatar.IsOnFoot, wind.IsPlaying));
    }

    [Fact]
    public void Respawn_AfterDeepFall_IsNoLanding()
    {
        run.Until(() => Avatar.IsOnFoot);
        // The height of 300 gives the avatar time to fall faster than 20 units per second. That
        // speed must not count as an impact when the respawn puts it on the ground.
        Avatar.SetTransform(Avatar.WorldPosition + new Vector3(0, 300, 0), Quaternion.Identity);
        run.Until(() => Avatar.RigidBody.Velocity.Y < -20);
        Commands.SetToDeadMode();
        Commands.EnterPlayingState();
        run.Until(() => Avatar.IsOnFoot);
        // A late sound would still appear within these frames.
        run.Frames(5);
        Assert.Null(QBGameControllerBase.AudioManager!.Object.Find("Landing"));
    }

    /// <summary>For example, by a teleporter that leads upward.</summary>
    [Fact]
    public void MovedElsewhere_JumpingFastRunner_ViewAndRibbonStartAnew()
    {
        run.Until(() => Avatar.IsOnFoot);
        // The camera needs some frames to settle before its height above the avatar can serve as
        // the reference.
        run.Frames(50);
        float height = Height();
        Avatar.InteractableLocal.AddModifier(AvatarModifierPackageType.NinjaRun, -1);
        Input.FeedKey(Key.Space, true);
        run.Until(() => !Avatar.RigidBody.Grounded);
        Input.FeedKey(Key.Space, false);
        // Without movement, the avatar stays where it was put. Any change of the camera's height
        // or the ribbon then comes from the relocation and not from the jump.
        Avatar.RigidBody.IsMovementLocked = true;
        Avatar.SetTransform(Avatar.WorldPosition + new Vector3(0, 30, 0), Quaternion.Identity);
        for (int frame = 0; frame < 30; frame++)
        {
            run.Frames(1);
            Assert.Equal(height, Height(), 0.1f);
            // A ribbon that still connected both places would be about 30 units high, so a limit
            // of 3 exposes it.
            Assert.InRange(Assert.Single(Avatar.SceneObject.GetAllBelow<TrailRenderer>()).Bounds.Size.Y, 0, 3);
        }

        // The camera's height relative to the avatar, which stays the same if the view moves along
        // at once.
        static float Height() => MainCameraManager.Instance.Transform.Position.Y - Avatar.WorldPosition.Y;
    }

    [Fact]
    public void MovedElsewhere_OtherPlayer_DoesNotFallThere()
    {
        using var other = SimulatedClient.Join(run.Server, "Two");
        run.Until(() => QBGameControllerBase.Game.Players.Count == 2);
        other.SetMode(SpawnRoleModeType.Playing);
        other.Stand(Avatar.WorldPosition + new Vector3(3, 0, 0));
        var avatar = (QBAvatarRemote)QBGameControllerBase.WOCM.GetWorldObjectClient(other.AvatarId)!;
        // The other avatar's first position has to arrive before the jump, or there would be no
        // place to fall from.
        run.Until(() => Vector3.Distance(avatar.WorldPosition, Avatar.WorldPosition) < 3.5f);
        run.Frames(20);
        float height = avatar.WorldPosition.Y;
        // Sent as a teleport, so the 15 units down must not be treated as movement. Otherwise they
        // would look like a fall, with speed and the matching animation.
        other.ReportPose(avatar.WorldPosition - new Vector3(20, 15, 0), TransformPackageType.Teleport);
        run.Until(() => avatar.WorldPosition.Y < height - 10);
        // Checked over several frames, because a wrong speed or animation could also begin shortly
        // after the arrival.
        for (int frame = 0; frame < 10; frame++)
        {
            Assert.Equal(Vector3.Zero, avatar.VelocityAbsolute);
            Assert.DoesNotContain(avatar.Body!.Animation.AvatarAnimation.States, clip => clip is { Name: "Fall", Enabled: true });
            run.Frames(1);
        }
    }

    [Fact]
    public void ExperienceGained_LocalPlayer_ShowsParticlesOnce()
    {
        // Wait for the prepared particles to end.
        run.Until(() => Sparks().Count == 0);
        QBGameControllerBase.GameEventManager.NotifyXPDeltaAmount(50);
        // The pattern matches exactly one effect, and the count makes sure that it really emits
        // particles.
        run.Until(() => Sparks() is [var sparks] && sparks.Get<ParticleSystem>()!.Count > 0);
        // The particles must be on the same layer as the body, so that cameras treat both alike.
        Assert.Equal(Avatar.Body!.SceneObject.Layer, Sparks()[0].Object.Layer);
        run.Until(() => Sparks().Count == 0);

        static List<AvatarPooledXPParticles> Sparks() => Avatar.SceneObject.GetAllBelow<AvatarPooledXPParticles>();
    }

    /// <summary>The direction must not depend on the camera.</summary>
    [Fact]
    public void PlayerHit_FromBehind_ShowsRimAndArrowForMoment()
    {
        using var other = SimulatedClient.Join(run.Server, "Two");
        run.Until(() => QBGameControllerBase.Game.Players.Count == 2);
        var cameras = Scenes.FindFirst<PlayCameras>()!;
        Assert.Equal(CameraType.ThirdPerson, MainCameraManager.Instance.CurrentCamera!.CameraType);
        run.Frames(20);
        Assert.False(cameras.DamageIndicator!.DamageOverlay.Enabled);

        // Behind the avatar, but in front of the camera.
        var attacker = QBGameControllerBase.Game.QBPlayerContainer.GetPlayerUnsafe(other.Actor)!;
        other.SetMode(SpawnRoleModeType.Playing);
        // The with expression binds more tightly than the minus, so only the viewing direction is
        // flattened. The attacker ends up at the avatar's height, at most one unit away.
        other.Stand(Avatar.WorldPosition - MainCameraManager.Instance.Transform.Forward with { Y = 0 });
        var avatar = QBGameControllerBase.WOCM.GetWorldObjectClient(attacker.WoId)!;
        // The attacker's position must have reached this client before the hit, because the
        // direction is worked out from it.
        run.Until(() => Vector3.Distance(avatar.WorldPosition, Avatar.WorldPosition) < 1.5f);
        Hurt(40, attacker, PlayerKilledByType.Sword);
        run.Frames(2);
        Assert.True(cameras.DamageIndicator.DamageOverlay.Enabled);
        var arrow = cameras.DamageIndicator.Object.GetAllBelow<DamageArrow>().Single(arrow => arrow.Enabled);
        // An arrow in the lower part of the screen means behind. If the camera decided, it would
        // point up, since the attacker is in front of it.
        Assert.True(arrow.Rect.AnchoredPosition.Y < -100, $"{arrow.Rect.AnchoredPosition}");
        // The rim has to vanish by itself, without a respawn or another hit.
        run.Until(() => !cameras.DamageIndicator.DamageOverlay.Enabled, seconds: 10);
    }

    [Fact]
    public void PlayerKilled_Respawns_IsProtectedForMoment()
    {
        using var other = SimulatedClient.Join(run.Server, "Two");
        run.Until(() => QBGameControllerBase.Game.Players.Count == 2);
        var killer = QBGameControllerBase.Game.QBPlayerContainer.GetPlayerUnsafe(other.Actor)!;
        var deaths = new List<(int, int, PlayerKilledByType)>();
        QBGameControllerBase.SpawnRoleDataMediatorLocal.OnKilled += (victim, by, cause) => deaths.Add((victim, by, cause));

        other.HasHit(QBGameControllerBase.LocalPlayer.ActorNr);
        Avatar.Shield.Value = 20;
        // The shield takes its 20 first, and the remaining 10 lower the health from 100 to 90.
        Hurt(30, killer, PlayerKilledByType.Sword);
        Assert.Equal((0, 90), (Avatar.Shield.Value, Avatar.Health.Value));
        // Fire damage after a hit by another player.
        Hurt(100);
        // The first of these hits kills. The second one meets a dead avatar and must not report
        // another death, which the single entry in the list confirms.
        Hurt(100);
        Assert.Equal((AvatarRuntimeState.Dead, 0), (Avatar.CurrentState, Avatar.Health.Value));
        Assert.Equal(Time.Now + Lives.RespawnDuration, QBGameControllerBase.LocalPlayer.RespawnTime, 0.1f);
        Assert.Single(deaths);
        // Frames of the session don't serve the simulated client, so its connection is serviced by
        // hand on every check.
        run.Until(() =>
        {
            other.Peer.Service();
            return other.Received<NotificationPosted>().Any(notice => notice.Type == NotificationType.Kill);
        });
        var notice = other.Received<NotificationPosted>().Single(notice => notice.Type == NotificationType.Kill).Data;
        // The deadly damage had no dealer, yet the kill is credited to the last player who hit,
        // along with that player's weapon. Here the notice carries them under 6 and 8.
        Assert.Equal((other.Actor, (byte)PlayerKilledByType.Sword), (notice.Get<int>(6), notice.Get<byte>(8)));

        // Moves the dead avatar away first, so that finding it at a spawn point of its team proves
        // that the respawn put it there.
        Avatar.SetTransform(new(5, 30, 5), Quaternion.Identity);
        Commands.EnterPlayingState();
        // This would kill an unprotected avatar. Health stays at 100 until the protection ends,
        // and then the same damage is deadly.
        Hurt(100);
        Assert.Equal((AvatarRuntimeState.Playing, 100), (Avatar.CurrentState, Avatar.Health.Value));
        Assert.Contains(QBGameControllerBase.Game.TeamManager.GetOnlySpawnPointsForTeam(QBGameControllerBase.LocalPlayer.Team),
            place => place.WorldPosition == Avatar.WorldPosition);
        run.Until(() => !Avatar.InteractableLocal.HasModifierEffect(AvatarModifierEffect.Invulnerable));
        Hurt(100);
        Assert.Equal(AvatarRuntimeState.Dead, Avatar.CurrentState);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The respawn bar offers boosters.</summary>
    [Fact]
    public void HealthBooster_BoughtByDeadPlayer_HealsOnRespawn()
    {
        // More damage than health leaves 0, not a negative value.
        Hurt(200);
        // The booster must not revive the dead avatar. It raises the maximum, and the respawn then
        // fills the health up to it.
        QBGameControllerBase.LocalPlayer.BoostController.ActivateBoost(BoostType.ExtraHealthFloatMultiplier);
        Assert.Equal((AvatarRuntimeState.Dead, 0), (Avatar.CurrentState, Avatar.Health.Value));
        Commands.EnterPlayingState();
        Assert.Equal(Avatar.MaxHealth.Value, Avatar.Health.Value);
    }

    [Fact]
    public void PlayerKilled_AttackerHasLeft_CountsAsOwnDeath()
    {
        // Not a using declaration, because this player has to leave in the middle of the test.
        var other = SimulatedClient.Join(run.Server, "Two");
        run.Until(() => QBGameControllerBase.Game.Players.Count == 2);
        using var witness = SimulatedClient.Join(run.Server, "Three");
        var attacker = QBGameControllerBase.Game.QBPlayerContainer.GetPlayerUnsafe(other.Actor);
        Hurt(30, attacker, PlayerKilledByType.Sword);
        Assert.NotNull(Avatar.InteractableLocal.LastDamageSource);
        other.Dispose();
        // The local client must have noticed the departure. Before that, the remembered attacker
        // would still be a valid player.
        run.Until(() => !QBGameControllerBase.Game.QBPlayerContainer.ContainsKey(attacker.ActorNr));
        // The first hit left 70, so this one kills, while the last damage source refers to
        // somebody who is gone.
        Hurt(100);
        // The order matters: the session first passes the death to the server, and then the
        // witness can receive it.
        run.Settle();
        witness.Settle();
        var news = witness.Received<GameMsgPosted>().Single(news => news.Type == QBGameMsgType.AvatarKilled);
        int me = QBGameControllerBase.LocalPlayer.ActorNr;
        // The first two values of the message are both the local player, so the death isn't
        // credited to a player number that no longer exists.
        Assert.Equal((me, me), (news.Message.Get<int>(0), news.Message.Get<int>(1)));
    }

    /// <summary>Happens when two requests overlap. The player used to lose the avatar, or to return to the lobby.</summary>
    [Fact]
    public void CurrentAvatar_ActivatedAgain_PlayerContinues()
    {
        using var other = SimulatedClient.Join(run.Server, "Two");
        run.Until(() => QBGameControllerBase.Game.Players.Count == 2);
        // Leaves 90 health. A later value of 100 would reveal that the avatar had started over
        // instead of continuing.
        Hurt(10);
        bool isActivated = false;
        QBGameControllerBase.LocalPlayer.SpawnRolesManager.OnSpawnRoleActivated += _ => isActivated = true;
        // Reproduces the overlap: the role is suspended although the server is then asked for the
        // very avatar that is already active.
        QBGameControllerBase.LocalPlayer.SuspendCurrentSpawnRole();
        QBGameControllerBase.OperationRequests.SetActiveSpawnRole(Avatar.Id);
        run.Until(() => isActivated);
        run.Frames(2);
        Assert.Same(Avatar, QBGameControllerBase.Game.PlayerController.CurrentWorldObject);
        Assert.Equal((AvatarRuntimeState.Playing, 90), (Avatar.CurrentState, Avatar.Health.Value));
        Assert.True(Avatar.SceneObject.IsActive && !Avatar.IsSuspended);
        // The avatar's runtime variables must survive as well, since its state is exchanged
        // through them.
        Assert.True(QBGameControllerBase.Game.RuntimeVariableNetworkManager.ContainsRuntimeVariables(Avatar.Id));
        other.Settle();
        // Nothing changes for the other players, so none of them may be told about an activation.
        Assert.Empty(other.Received<SpawnRoleActivated>());
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void Revive_SafeSpotBlocked_UsesPreviousSpotOrStart()
    {
        // Undoes the constructor's setting, because this test is about revival itself.
        GameSetupOptions.IsReviveEnabled = true;
        var start = Avatar.WorldPosition;
        // The place 20 units above the start is open, while the one 4 units below it is blocked.
        Vector3 free = start + new Vector3(0, 20, 0), closed = start - new Vector3(0, 4, 0);
        // The attempt begins with the last place, which is blocked, and falls back to the one
        // before it. With only the blocked place recorded, the start is what remains.
        GoOn(free, closed);
        Assert.Equal((AvatarRuntimeState.Playing, free), (Avatar.CurrentState, Avatar.WorldPosition));
        GoOn(closed);
        Assert.Equal((AvatarRuntimeState.Playing, start), (Avatar.CurrentState, Avatar.WorldPosition));
        Assert.Empty(run.TakeErrors());

        static void GoOn(params Vector3[] places)
        {
            var state = QBGameControllerBase.SpawnRoleDataMediatorLocal.ReviveState.Value;
            // Each assignment adds a place to the recorded ones. The count below also shows that
            // the previous revival has emptied the list, since the second call expects just one
            // entry.
            foreach (var place in places)
                state.SafeGroundedData = new(place, Quaternion.Identity, place, Quaternion.Identity);
            Assert.Equal(places.Length, state.GetSafeGroundedPositions.Count);
            Commands.SpawnAtSafeSpot(places.Length - 1);
        }
    }

    [Fact]
    public void Restart_AfterHitOrAsGhost_CountsAsKillOrHasNoEffect()
    {
        int suicides = 0;
        Avatar.OnSuicide += () => suicides++;
        Commands.KillSelf();
        // A dead avatar can't die again, so the count of suicides stays at 1.
        Commands.KillSelf();
        Assert.Equal((1, AvatarRuntimeState.Dead), (suicides, Avatar.CurrentState));
        Commands.SpawnAsGhost();
        // Neither damage nor a restart affects a ghost, so its health remains 100 and no death is
        // counted.
        Hurt(200);
        Commands.KillSelf();
        Assert.Equal((1, AvatarRuntimeState.Ghost, 100), (suicides, Avatar.CurrentState, Avatar.Health.Value));
        Commands.SetRespawnWhenPossible();
        Commands.Respawn();
        Assert.Equal(AvatarRuntimeState.Playing, Avatar.CurrentState);
        // A hit was taken since the respawn, so the restart is reported as a kill with that weapon
        // and not as a suicide.
        Hurt(1, QBGameControllerBase.LocalPlayer, PlayerKilledByType.BazookaGun);
        PlayerKilledByType cause = default;
        Avatar.OnKilled += (_, _, type) => cause = type;
        Commands.KillSelf();
        Assert.Equal((1, PlayerKilledByType.BazookaGun), (suicides, cause));
        // A hit only counts until the next respawn.
        Commands.EnterPlayingState();
        Commands.KillSelf();
        Assert.Equal(2, suicides);
    }

    [Fact]
    public void OtherPlayersShield_StartsWhileMenuIsOpen_IsVisible()
    {
        using var other = SimulatedClient.Join(run.Server, "Two");
        // Back in the lobby, the client still receives the updates of other players, and their
        // effects must be set up as usual.
        QBGameControllerBase.PlayModeUI!.InLobbyState = true;
        other.Send(new UpdateWorldObjectRunTimeData(other.AvatarId, new() { { "spawnRoleModeType", (int)SpawnRoleModeType.Playing } }));
        other.Send(new UpdateWorldObjectRunTimeData(other.AvatarId,
            new() { { "modifiers", new DataDictionary { { "_Shielded", (byte)1 } } } }));
        // The search includes inactive objects, so a shield that exists but is hidden ends the
        // wait and is then caught by the next check.
        run.Until(() => Shield() != null);
        Assert.True(Shield()!.Object.IsActive);
        // Even the first hit must be visible.
        other.Send(new UpdateWorldObjectRunTimeData(other.AvatarId, new() { { "health", 80f } }));
        run.Until(() => Shield()!.ShieldRenderer.Material.GetColor("m_Color").A > 0);

        ShieldedModifier? Shield() => QBGameControllerBase.WOCM.GetWorldObjectClient(other.AvatarId)
            ?.SceneObject.GetAllBelow<ShieldedModifier>(includeInactive: true).FirstOrDefault();
    }

    /// <summary>If a round ended right after a run, the bubble stood below the winner's poster.</summary>
    [Fact]
    public void ProtectionBubble_AvatarIsHidden_DisappearsWithIt()
    {
        Commands.EnterPlayingState();
        Avatar.InteractableLocal.AddModifier(AvatarModifierPackageType.SpawnProtection, -1);
        run.Until(IsThere);
        // Takes the avatar out of the game but leaves the modifier in place. The bubble therefore
        // has to follow the avatar's visibility and not just the modifier.
        Commands.RemoveFromGame();
        run.Frames(2);
        Assert.True(Avatar.InteractableLocal.HasModifier(AvatarModifierPackageType.SpawnProtection));
        Assert.False(IsThere());
        // The modifier is still there, so the bubble must come back together with the avatar.
        Commands.EnterPlayingState();
        run.Until(IsThere);

        static bool IsThere() => Avatar.SceneObject.GetBelow<InvulnerabilityBubble>() is not null;
    }

    [Theory]
    [InlineData(QBGameMode.Play)]
    [InlineData(QBGameMode.Edit)]
    public void Nameplate_PlayerJoinsWithHat_IsAboveIt(QBGameMode mode)
    {
        var kind = AccessoryKinds.All.First(kind => kind.Slot == AccessorySlotType.Head);
        // This client only prepares the profile of "Two": it buys a hat, puts it on and leaves.
        // The local player also leaves and joins again, so that both avatars are created anew,
        // with the hat already worn.
        using (var before = SimulatedClient.Join(run.Server, "Two"))
        {
            // Level and gold are written directly to the profile, so that the purchase can't fail
            // for lack of them.
            run.Server.Profiles.Find("Two")!.Change(profile => (profile.Level, profile.User.Gold) = (50, 10_000));
            before.Ask(new PurchaseProduct(QBProductType.Accessory, new(Accessory: kind.Number)));
            // The body is the blueprint inside the avatar's group. The slot request needs its id,
            // not that of the avatar.
            int body = before.World.WorldObjects.Values
                .First(part => part.GroupId == before.AvatarId && part.WorldObjectType == WorldObjectType.Blueprint).Id;
            Assert.Equal(0, before.Ask(new SetAvatarAccessorySlot(body, kind.Number, 0, 1)).ReturnCode);
            run.Until(() => AvatarOf(before) is not null);
        }
        run.Leave();
        run.Join(mode: mode);
        // The accessory is already loaded.
        AccessoryLoader.Add(kind.Path, kind.Look);
        using SimulatedClient other = SimulatedClient.Join(run.Server, "Two", mode), bare = SimulatedClient.Join(run.Server, "Three", mode);
        // Comparing null with 0 gives false, so this also waits for the avatar and its body. The
        // player without a hat serves as the reference.
        run.Until(() => HatHeight() > 0 && AvatarOf(bare) is not null);
        run.Frames(5);
        // The plate must be higher than the one of the bare avatar by exactly the height of the
        // hat.
        Assert.Equal(HatHeight()!.Value, PlateOf(other) - PlateOf(bare), 0.001f);

        float? HatHeight() => AvatarOf(other)?.GetChild<QBBody>()?.Accessories.HatHeight;

        static QBGroup? AvatarOf(SimulatedClient client) => QBGameControllerBase.WOCM.GetWorldObjectClient(client.AvatarId) as QBGroup;

        static float PlateOf(SimulatedClient client) =>
            AvatarOf(client)!.SceneObject.Get<AvatarUIHandlerRemote>()!.Plate.Transform.LocalPosition.Y;
    }

    [Fact]
    public void OtherPlayer_LooksAsideBeforeJoin_FacesForwardUntilNextTurn()
    {
        using var other = SimulatedClient.Join(run.Server, "Two");
        // Sent before the local player joins again, so the turn is part of the state found on
        // joining and not a change seen live.
        other.Send(new UpdateWorldObjectRunTimeData(other.AvatarId, new() { { LiveValue.HeadRotationYaw, 60f } }));
        other.SetMode(SpawnRoleModeType.Playing);
        other.Settle();
        run.Leave();
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        var avatar = (QBAvatar)QBGameControllerBase.WOCM.GetWorldObjectClient(other.AvatarId)!;
        Assert.True(avatar.SceneObject.IsActive);
        var head = avatar.Body!.BodyData.GetPartBone(BodyData.PartIndex.Head);
        run.Frames(60);
        // The earlier 60 degrees must not show yet. Only the update to 70 turns the head, and
        // passing 55 is enough, since the turn is gradual.
        Assert.InRange(Yaw(), -10, 10);
        other.Send(new UpdateWorldObjectRunTimeData(other.AvatarId, new() { { LiveValue.HeadRotationYaw, 70f } }));
        run.Until(() => Yaw() > 55, seconds: 5);

        // Measured in the avatar's own space, so the direction that the avatar faces in the world
        // doesn't matter.
        float Yaw() => MathFunctions.SignedYawFromLocalDirection(avatar.Transform.DirectionToLocal(head.Forward));
    }

    [Fact]
    public void Avatar_FallsBelowWorld_DiesOnce()
    {
        int deaths = 0;
        Avatar.OnKilled += (_, _, _) => deaths++;
        Avatar.SetTransform(new(0, -500, 0), Quaternion.Identity);
        run.Until(() => Avatar.CurrentState == AvatarRuntimeState.Dead);
        // If the avatar were still treated as falling after its death, further deaths would be
        // counted during these frames.
        run.Frames(5);
        Assert.Equal(1, deaths);
        Assert.Contains("fell off the world", Scenes.FindFirst<KillNotification>()!.Label.Value);
    }

    /// <summary>
    /// Damages the local avatar directly, without the network. With no dealer and the default
    /// cause, it stands for harm from the surroundings, such as fire.
    /// </summary>
    static void Hurt(float amount, QBPlayer? dealer = null, PlayerKilledByType cause = PlayerKilledByType.Environmental) =>
        Avatar.InteractableLocal.TakeDamage(amount, dealer, cause);
}
