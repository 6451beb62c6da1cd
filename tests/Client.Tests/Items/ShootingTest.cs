/*
 * Plays with weapons in a running game: the local avatar takes items from the showroom, aims and
 * fires through simulated input, while a simulated client serves as target and as witness of what
 * the server passes on. Take, Aim and Pull are the usual order, because Take moves the avatar to
 * the pickup and Aim brings it back to a firing place and waits for the camera. Client and server
 * run apart, so results are awaited with run.Until, or with other.Until and Service, which keeps
 * the local game running meanwhile. Several tests pause the room or change only one side's data,
 * to see how the client corrects itself when the server disagrees.
 */
using System.Diagnostics;
using System.Numerics;
using Pavuro.Client.Avatars;
using Pavuro.Client.Cameras;
using Pavuro.Client.GameModes;
using Pavuro.Client.Goals;
using Pavuro.Client.Items;
using Pavuro.Client.Logic;
using Pavuro.Client.Session;
using Pavuro.Client.Social;
using Pavuro.Client.Tests.Cubes;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Client.Vehicles;
using Pavuro.Client.World;
using Pavuro.Content;
using Pavuro.Engine;
using Pavuro.Model;
using Pavuro.Network;
using Pavuro.Server;
using Pavuro.Server.Tests;

namespace Pavuro.Client.Tests.Items;

/// <summary>Tests a player in the showroom, with weapons in reach and another player as a target.</summary>
public sealed class ShootingTest : IDisposable
{
    /// <summary>
    /// Free ground where the player stands by default. Targets are placed in front of it, toward
    /// positive Z.
    /// </summary>
    static readonly Vector3 arena = new(0, 2.1f, -8);

    /// <summary>Right in front of a wall, and where a wall only covers the hand.</summary>
    static readonly Vector3 atWall = new(-12, 2.1f, -12), atEdge = new(12, 2.1f, -12);

    /// <summary>The track of a moving platform.</summary>
    static readonly Vector3 track = new(0, 3, -14);

    /// <summary>
    /// Created for each test, so the pickups, ammunition and coins of one test don't affect the
    /// next.
    /// </summary>
    readonly RunningGame run = new(options => options.SampleWorld = CreateWorld);

    public ShootingTest()
    {
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        // Leaves the lobby, as a player has to before the avatar can play.
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
    }

    static QBAvatarLocal Avatar => QBGameControllerBase.LocalPlayer.PlayAvatar!;

    /// <summary>
    /// Changes whenever the avatar gets or loses an item, so a test that needs the former item has
    /// to keep it itself.
    /// </summary>
    static PickupItem Item => Avatar.CurrentPickup!;

    public void Dispose()
    {
        // Input is static, and some tests end with the button held down. Without this, the next
        // test would start by firing.
        Input.FeedKey(Key.MouseLeft, false);
        run.Dispose();
    }

    [Fact]
    public void Gun_PickedUpAndFired_HitsTargetUntilEmpty()
    {
        using var other = Target(distance: 6);
        // Players who stood at an item to carry or in a parked vehicle couldn't be hit.
        QBGameControllerBase.WOCM.WorldObjects.Values.OfType<CollectTheItemCollectableInstance>().First().WorldPosition =
            arena + new Vector3(0, 1, 6);
        foreach (var parked in QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBVehicleBase>().Where(vehicle => vehicle.IsInSpawner))
            parked.Group!.WorldPosition = arena + new Vector3(0, 0, 6);
        var pickup = Take(AvatarItemType.SixShooter);
        // The gun comes with 24 shots, and its pickup is used up until it respawns.
        Assert.Equal((24, false), (Item.Quantity, pickup.CanPickUp));

        Avatar.InteractableLocal.AddModifier(AvatarModifierPackageType.SpawnProtection, -1);
        Aim();
        Pull();
        // Service runs a frame of the local game with each check, since waiting for the other
        // client alone wouldn't let the shot fly.
        other.Until(() => Service() && other.Received<WorldObjectCalled>().Any());
        // Attacking ends the spawn protection.
        Assert.False(Avatar.InteractableLocal.HasModifier(AvatarModifierPackageType.SpawnProtection));
        // Single also proves that one pull causes just one hit. The message names the target as
        // object and the shooter as actor.
        var hit = other.Received<WorldObjectCalled>().Single();
        Assert.Equal((other.AvatarId, QBGameControllerBase.LocalPlayer.ActorNr), (hit.Object, hit.Actor));
        Assert.Equal(InteractionPackageType.SixShooterHit, hit.Message.Hit?.InteractionType);
        Assert.Equal(23, Item.Quantity);

        // After the last shot the hand is empty, and the gun respawns.
        while (Item.Type == AvatarItemType.SixShooter)
        {
            // The pause has to outlast the time between two shots, or a pull would be wasted. The
            // item changes by itself when the last shot is gone, which ends the loop.
            Pull();
            run.Frames(45);
        }
        Assert.Equal(AvatarItemType.Hand, Item.Type);
        Assert.Empty(run.TakeErrors());

    }

    /// <summary>With the server's normal cheat checks.</summary>
    [Fact]
    public void ThrowingStars_PickedUpAgainAfterRespawn_HitAgain()
    {
        run.Options.SkipsCheatChecks = false;
        using var other = Target(distance: 6);
        for (int life = 1; life <= 2; life++)
        {
            Take(AvatarItemType.ThrowingStar);
            Aim();
            Pull();
            other.Until(() => Service() && other.Received<WorldObjectCalled>().Count() == life);
            // Enough damage to kill the avatar, which has to lose the stars with its life.
            Avatar.InteractableLocal.TakeDamage(1000, null, PlayerKilledByType.Environmental);
            run.Until(() => Avatar.CurrentState != AvatarRuntimeState.Playing);
            Assert.Equal(AvatarItemType.Hand, Item.Type);
            // The player can't return before this time.
            run.Until(() => QBGameControllerBase.LocalPlayer.RespawnTime < Time.Now);
            QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.EnterPlayingState();
            run.Until(() => Avatar.CurrentState == AvatarRuntimeState.Playing);
        }
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void Fight_AfterWarmup_AllocatesNothing()
    {
        using var other = Target(distance: 6);
        // The server has to know that the other player is armed. Tell then announces the same item
        // to the clients.
        run.AskServer(world => SimulatedClient.Arm(world, other.AvatarId, AvatarItemType.SixShooter));
        Tell("currentItem",
            new DataDictionary { { "type", (int)AvatarItemType.SixShooter }, { "variantId", 0 }, { "updateItemState", 0 } });
        long start = Stopwatch.GetTimestamp();
        // At first, buffers grow and code is recompiled with profile data.
        for (int frame = 0, clean = 0; clean < 100; frame++)
        {
            // The target jumps between 0 and 2 on the X axis, so its movement is part of the
            // measured frames.
            if (frame % 20 == 0)
                other.ReportPose(arena + new Vector3(frame % 40 * 0.1f, 0, 6));
            if (frame % 20 == 10)
            {
                other.Send(new UpdateLineOfFire(other.AvatarId, arena + new Vector3(0, 1, 6), Vector3.UnitZ), Delivery.Sequenced);
                // Starts firing at frame 10 of each 40 and stops at frame 30.
                Tell("isFiring", frame % 40 == 10);
                Tell("headRotationYaw", frame % 90f);
            }
            // Dies at frame 5 and plays again at frame 25, so the stretch covers a death, its
            // notification and a return.
            if (frame % 40 == 5)
                Die();
            if (frame % 40 == 25)
                Tell("spawnRoleModeType", (int)SpawnRoleModeType.Playing);
            // Serviced before measuring, so that the work of the simulated client doesn't count.
            other.Peer.Service();
            // Counts this thread only, so whatever other threads allocate meanwhile doesn't
            // disturb the result.
            long bytes = GC.GetAllocatedBytesForCurrentThread();
            Loop.Frame(0.01f);
            bytes = GC.GetAllocatedBytesForCurrentThread() - bytes;
            clean = bytes == 0 ? clean + 1 : 0;
            Assert.True(Stopwatch.GetElapsedTime(start).TotalSeconds < 60, $"Still {bytes} bytes in a frame");
            // Gives the messages real time to arrive, as the frames themselves take next to none.
            Thread.Sleep(2);
        }
        Assert.Empty(run.TakeErrors());

        void Tell(string name, object value) => other.Send(new UpdateWorldObjectRunTimeData(other.AvatarId, new() { { name, value } }));

        // A death consists of two messages: one changes the game, the other is shown to the
        // players. The target is both victim and killer here.
        void Die()
        {
            other.Send(new PostGameMsg(QBGameMsgType.AvatarKilled, GameMessages.MakePlayerKilledMessage(other.Actor, other.Actor,
                PlayerKilledByType.Fire)));
            other.Send(new PostNotification(NotificationType.Kill,
                new() { { NotificationKey.Victim, other.Actor }, { NotificationKey.Killer, other.Actor },
                    { NotificationKey.Cause, (byte)PlayerKilledByType.Fire } }));
        }
    }

    /// <param name="distance">At 1.1, both bodies almost touch. Wide beams used to miss such targets.</param>
    /// <param name="hasJetpack">Guns that change the size used to ignore targets with a jetpack.</param>
    [Theory, InlineData(3), InlineData(1.1f), InlineData(3, true)]
    public void EveryWeapon_FiredAtTarget_Hits(float distance, bool hasJetpack = false)
    {
        using var other = Target(distance);
        if (hasJetpack)
        {
            var jetpack = QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.JetPack)[0];
            // Goes to the jetpack before asking for its seat, and only then back in front of the
            // player, carried by it.
            Move(other, jetpack.WorldPosition);
            other.Ask(new AttachWorldObjectToSeat(Vector3.Zero, Quaternion.Identity, 0, SeatType.Driver, new(jetpack.Id, other.AvatarId)));
            other.Stand(arena + new Vector3(0, 1, distance), of: jetpack.Id);
            // Waits until this client shows the target seated and at the right distance, or the
            // first weapon would be fired at nobody.
            run.Until(() => QBGameControllerBase.WOCM.GetWorldObjectClient(other.AvatarId) is QBAvatar { IsSeated: true } wearer
                && MathF.Abs(wearer.WorldPosition.Z - arena.Z - distance) < 0.1f);
        }
        // Collects the failures instead of stopping at the first, so the message lists all weapons
        // that missed.
        var missing = new List<AvatarItemType>();
        // Items with an Effect are left out.
        foreach (var weapon in ItemKinds.Found.OfType<Weapon>().Where(weapon => weapon.Effect is null))
        {
            Take(weapon.Type);
            Aim();
            // Long enough for weapons that have to be charged.
            Pull(weapon.Type == AvatarItemType.RailGun ? 2.2f : 0.5f);
            run.Frames(40);
            // Some weapons leave modifiers on the player. Those could prevent the next pickup, as
            // being shrunken does with the shotgun.
            Avatar.InteractableLocal.ClearModifiers();
            // The answer isn't used. Waiting for it makes the other client take in what the server
            // sent before.
            other.Ask(new UpdateGold());
            if (!other.Received<WorldObjectCalled>().Any(call => call.Message.Hit?.InteractionType == weapon.Hit))
                missing.Add(weapon.Type);
        }
        Assert.Empty(missing);
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void Pickup_PlayerCannotTakeIt_SendsNoRepeatedMessages()
    {
        using var other = Target(distance: 6);
        Avatar.InteractableLocal.AddModifier(AvatarModifierPackageType.Shrunken, -1);
        // A shrunken player can't take a shotgun.
        var pickup = QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBPickupItemBase>()
            .First(pickup => pickup.Type == AvatarItemType.Shotgun);
        Stand(pickup.WorldPosition, Vector3.UnitZ);
        run.Frames(60);
        other.Ask(new UpdateGold());
        // Counted after the first 60 frames, so messages caused by arriving at the pickup aren't
        // included.
        int before = other.Received<WorldObjectRunTimeDataUpdated>().Count();
        run.Frames(60);
        other.Ask(new UpdateGold());
        // One message per frame would make 60. A few are allowed, because other things in the
        // world report changes too.
        Assert.InRange(other.Received<WorldObjectRunTimeDataUpdated>().Count() - before, 0, 10);
        Assert.Equal(AvatarItemType.Hand, Item.Type);
        // When the effect ends, the player gets the item.
        Avatar.InteractableLocal.ClearModifiers();
        // The player neither moves nor presses anything, so the pickup has to try again by itself.
        run.Until(() => Item.Type == AvatarItemType.Shotgun);
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void Pickup_PlayerOpensTeamMenuBesideIt_IsNotTaken()
    {
        // With a gun in hand, the player doesn't take the shotgun by standing there. Opening the
        // menu empties the hand, and that must not count as a free hand.
        Take(AvatarItemType.SixShooter);
        var pickup = QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBPickupItemBase>()
            .First(pickup => pickup.Type == AvatarItemType.Shotgun);
        Stand(pickup.WorldPosition, Vector3.UnitZ);
        run.Frames(10);
        // While the room is paused, the server can't answer, so the test sees what the client
        // decides alone.
        using (run.PauseRoom())
        {
            QBGameControllerBase.PlayModeUI!.InLobbyState = true;
            QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.RemoveFromGame();
            run.Frames(60);
            Assert.Equal((AvatarItemType.Hand, true), (Item.Type, pickup.CanPickUp));
        }
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The player used to keep a gun that never hit.</summary>
    [Fact]
    public void Gun_OtherPlayerWasFaster_ReturnsFormerGun()
    {
        Take(AvatarItemType.SixShooter);
        // The server must have accepted the first gun, or there would be nothing to return to.
        run.Settle();
        // A pickup does this if the client doesn't know yet that it was taken.
        Assert.True(Avatar.Equipable.Equip(AvatarItemType.Shotgun));
        run.Until(() => Item.Type == AvatarItemType.SixShooter, seconds: 10);
        // Checked again after all answers are in, since a late one could still change the item.
        // The server has to agree with the client.
        run.Settle();
        Assert.Equal(AvatarItemType.SixShooter, Item.Type);
        Assert.Equal(AvatarItemType.SixShooter,
            run.AskServer(world => HeldItem.ReadType((DataDictionary)world.Find(Avatar.Id)!.RunTimeData[LiveValue.CurrentItem]!)));
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The magazine used to be full, but the additional shots didn't hit, and the price was lost.</summary>
    [Fact]
    public void Pickup_ServerRejectsIt_ReturnsAmmoAndCoins()
    {
        Take(AvatarItemType.SixShooter);
        Pull();
        Assert.Equal(23, Item.Quantity);
        // The server has to know of the shot, so that 23 is the number it returns.
        run.Settle();
        Assert.True(Avatar.Equipable.Equip(AvatarItemType.SixShooter));
        // The client refills the magazine in advance. Nothing in the world allows this, so the
        // server refuses and the count goes back.
        Assert.Equal(24, Item.Quantity);
        run.Until(() => Item.Quantity == 23, seconds: 10);

        var pickup = QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBPickupItemBase>()
            .First(pickup => pickup.Type == AvatarItemType.Shotgun);
        // Only this client's pickup gets the price, and only the server's gets the required rank
        // below. The client therefore pays for something that the server will refuse.
        pickup.PartialUpdateWOData(new() { { "gameCoinAmount", 30 } });
        // Another player may have taken it, and this client doesn't know it yet.
        run.AskServer(world => world.Find(pickup.Id)!.Data!["RequiredRank"] = 3);
        var coins = QBGameControllerBase.Game.GameCoinManager;
        coins.GameCoinChestCollect(100);
        Stand(pickup.WorldPosition, Vector3.UnitZ);
        // Read after moving to the pickup and before paying, as the amount to which the refund is
        // compared.
        int before = coins.GameCoinAmount;
        using (run.PauseRoom())
        {
            // Use returns whether something was used, so this presses until the purchase happens.
            run.Until(Avatar.SceneObject.Get<UseInteractorHandler>()!.Use);
            Assert.Equal((AvatarItemType.Shotgun, before - 30), (Item.Type, coins.GameCoinAmount));
            // The server rejects this too, but the price is only returned once.
            run.Frames(1);
            // Changes the item a second time before the first refusal arrives, so two refusals
            // refer to the same purchase. Returning the price for each would end 30 coins too
            // high.
            Avatar.Equipable.Holster();
        }
        run.Until(() => Item.Type == AvatarItemType.SixShooter, seconds: 10);
        run.Settle();
        Assert.Equal(23, Item.Quantity);
        // Players also earn a coin every 2 s.
        Assert.InRange(coins.GameCoinAmount, before, before + 5);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The response to the first pickup used to put away the second gun.</summary>
    [Fact]
    public void Pickup_RejectedAfterPlayerTookAnother_KeepsOther()
    {
        // Both items are taken before the server answers. The refusal of the shotgun then arrives
        // when the player already holds a gun that was taken properly.
        using (run.PauseRoom())
        {
            Assert.True(Avatar.Equipable.Equip(AvatarItemType.Shotgun));
            // Lets the first change leave on its own, so that it isn't merged with the next.
            run.Frames(2);
            Take(AvatarItemType.SixShooter);
            Pull();
        }
        run.Settle();
        run.Frames(5);
        // The shot counts as well: the refusal may neither replace the gun nor refill it.
        Assert.Equal((AvatarItemType.SixShooter, 23), (Item.Type, Item.Quantity));
        Assert.Equal(AvatarItemType.SixShooter,
            run.AskServer(world => HeldItem.ReadType((DataDictionary)world.Find(Avatar.Id)!.RunTimeData[LiveValue.CurrentItem]!)));
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void RailGun_OnlyClicked_ExplainsChargingOnce()
    {
        Take(AvatarItemType.RailGun);
        // Released after half the charge, not a click.
        Pull(1);
        Assert.Null(Scenes.FindFirst<PlayerTipNotification>());
        // Down for two frames only, which is a click.
        Pull();
        run.Until(() => Scenes.FindFirst<PlayerTipNotification>() != null);
        // The tip has to be gone first, or the last check couldn't tell an old one from a new one.
        run.Until(() => Scenes.FindFirst<PlayerTipNotification>() == null, seconds: 20);
        Pull();
        run.Frames(30);
        Assert.Null(Scenes.FindFirst<PlayerTipNotification>());
    }

    /// <summary>The view stayed zoomed in until the next change of cameras.</summary>
    [Fact]
    public void RailGun_ReplacedWhileCharging_ViewIsNotZoomed()
    {
        Take(AvatarItemType.RailGun);
        Input.FeedKey(Key.MouseLeft, true);
        // Charging narrows the view, so a small angle shows that the zoom has begun. The button
        // stays down when the gun is replaced.
        run.Until(() => MainCameraManager.Instance.FieldOfView < 50);
        run.Equip(Avatar, AvatarItemType.Shotgun);
        run.Frames(30);
        // The view must match the camera's own angle again.
        Assert.Equal(MainCameraManager.Instance.CurrentCamera!.FieldOfView, MainCameraManager.Instance.FieldOfView);
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void ThrowingStars_Holstered_ThrowsNone()
    {
        Take(AvatarItemType.MultiThrowingStar);
        // Compared after the gun is put away, because holstering must not count as a throw.
        int before = Item.Quantity;
        Avatar.Equipable.Holster();
        run.Until(() => Item.IsHolstered);
        run.Frames(30);
        Assert.Equal(before, Item.Quantity);
        Assert.Empty(run.TakeErrors());
    }

    /// <param name="shots">Number of shots per press.</param>
    /// <param name="pause">Seconds from the last shot until the next press counts.</param>
    [Theory, InlineData(AvatarItemType.ThrowingStar, 1, 0.5f), InlineData(AvatarItemType.MultiThrowingStar, 5, 1)]
    public void Weapon_CrosshairIsGreen_CanFireAgain(AvatarItemType item, int shots, float pause)
    {
        Take(item);
        Aim();
        int full = Item.Quantity;
        Pull();
        run.Until(() => Item.Quantity == full - shots);
        float begin = Time.Now;
        // Pressed during the pause. This must neither throw nor be remembered for later.
        Pull();
        run.Until(() => Item.CrossHairColor == new Color(0, 1, 0));
        Assert.Equal(full - shots, Item.Quantity);
        // The crosshair may turn green at most 0.05 s too early or too late, about five frames.
        Assert.InRange(Time.Now - begin, pause - 0.05f, pause + 0.05f);
        Pull();
        // Each press that counts costs the full number, so the second one leaves 5 less again with
        // the multiple stars.
        run.Until(() => Item.Quantity == full - 2 * shots);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>Otherwise, players who join later would see it in the hand.</summary>
    [Fact]
    public void HealRay_HolsteredWhileHealingThenReloaded_StaysMarkedAsHolstered()
    {
        using var other = Target(distance: 3);
        Take(AvatarItemType.HealRay);
        Aim();
        Input.FeedKey(Key.MouseLeft, true);
        run.Until(() => Held("S") == other.AvatarId);
        // The button is still down, so the ray has to stop because of the holster alone.
        Avatar.Equipable.Holster();
        run.Until(() => Held("S") == -1);
        // Losing the target writes the item's state again, and the mark for the holster has to
        // survive that.
        Assert.Equal(HeldItem.Holster, Held(HeldItem.UpdateItemState));
        Avatar.Equipable.Equip(AvatarItemType.HealRay);
        Assert.True(Item.IsHolstered);
        // Reloading adds its own flag and must not replace the other. Both are set in the same
        // number.
        Assert.Equal(HeldItem.Holster | HeldItem.ResetAmmo, Held(HeldItem.UpdateItemState));
        Assert.Empty(run.TakeErrors());

        // Reads from the data that the avatar shares with others, not from the weapon itself.
        static int Held(string name) => HeldItem.ReadNumber((DataDictionary)Avatar.CurrentItem.Value!, name);
    }

    /// <summary>The avatar turned with the view until the gun was drawn again.</summary>
    [Fact]
    public void Gun_HolsteredWhileFiring_StopsFiring()
    {
        Take(AvatarItemType.CenterGun);
        Aim();
        Input.FeedKey(Key.MouseLeft, true);
        run.Until(() => Avatar.IsFiring.Get<bool>());
        Avatar.Equipable.Holster();
        run.Until(() => Item.IsHolstered);
        run.Frames(2);
        // The button is still held, so firing has to end with the holster and not with the
        // release.
        Assert.False(Avatar.IsFiring.Get<bool>());
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>A modified client could fill the memory of all others with bullets that never ended.</summary>
    [Fact]
    public void OtherPlayer_AimsNowhere_BulletsDisappear()
    {
        using var other = Target(distance: 6);
        // Arms the other player on the server first, then sends the item, the line of fire and the
        // trigger as that client would.
        run.AskServer(world => SimulatedClient.Arm(world, other.AvatarId, AvatarItemType.CenterGun));
        var hands = ((QBAvatar)QBGameControllerBase.WOCM.GetWorldObjectClient(other.AvatarId)!).PickupOwner;
        other.Send(new UpdateWorldObjectRunTimeData(other.AvatarId,
            new() { { "currentItem", new DataDictionary { { "type", (int)AvatarItemType.CenterGun }, { "variantId", 0 } } } }));
        // A direction of zero length leads nowhere, so such bullets reach neither a target nor the
        // end of their range.
        other.Send(new UpdateLineOfFire(other.AvatarId, arena, Vector3.Zero));
        other.Send(new UpdateWorldObjectRunTimeData(other.AvatarId, new() { { "isFiring", true } }));
        run.Until(() => hands.CurrentItem is PickupItemCenterGun);
        var bullets = hands.CurrentItem!.Ammunition;
        // First waits until bullets have left the pool. Otherwise the final check would be true
        // before a shot was fired.
        run.Until(() => bullets.ObjectsAvailable < bullets.PoolSize);
        other.Send(new UpdateWorldObjectRunTimeData(other.AvatarId, new() { { "isFiring", false } }));
        run.Until(() => bullets.ObjectsAvailable == bullets.PoolSize, seconds: 20);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The weapon used to seem idle until the other player pressed the button again.</summary>
    [Theory, InlineData(AvatarItemType.CenterGun), InlineData(AvatarItemType.Flamethrower)]
    public void Player_JoinsWhileOtherFires_SeesIt(AvatarItemType item)
    {
        using var other = Target(distance: 6);
        run.AskServer(world => SimulatedClient.Arm(world, other.AvatarId, item));
        other.Send(new UpdateWorldObjectRunTimeData(other.AvatarId, new() { { "isFiring", true } }));
        // The server must know that the other player fires before the third joins, because this is
        // never sent again.
        other.Settle();
        run.Join("Three");
        var hands = ((QBAvatar)QBGameControllerBase.WOCM.GetWorldObjectClient(other.AvatarId)!).PickupOwner;
        // Only the direction is sent after joining. That the trigger is pulled has to come from
        // the state of the world.
        other.Send(new UpdateLineOfFire(other.AvatarId, arena, Vector3.UnitZ));
        // The flamethrower has no bullets to count, so its sound and flames are checked. Other
        // guns show that they fire by taking bullets from their pool. While the hand has no item
        // yet, the test keeps waiting.
        run.Until(() => hands.CurrentItem.OrNull() switch
        {
            PickupItemFlamethrower weapon => weapon.Sound.IsPlaying && weapon.Flames.All(flame => flame.Count > 0),
            { } gun => gun.Ammunition.ObjectsAvailable < gun.Ammunition.PoolSize,
            _ => false,
        }, seconds: 10);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The gun used to finish its last recoil when the player got the next one.</summary>
    [Fact]
    public void Gun_ReplacedDuringRecoil_IsStillWhenTakenAgain()
    {
        Take(AvatarItemType.DoubleSixShooter);
        Aim();
        Pull();
        // Kept for later, because Item changes with the next gun.
        var gun = (PickupItemDoubleSixShooter)Item;
        // The two guns take turns, so either recoil may be the one that plays.
        Assert.True(gun.Recoil!.IsPlaying || gun.Recoil2!.IsPlaying);
        run.Equip(Avatar, AvatarItemType.Shotgun);
        run.Frames(2);
        run.Equip(Avatar, AvatarItemType.DoubleSixShooter);
        run.Frames(2);
        // The same object is used again, so whatever the interrupted recoil left behind would
        // still be there.
        Assert.Same(gun, Item);
        Assert.False(gun.Recoil!.IsPlaying || gun.Recoil2!.IsPlaying);
        Assert.All(gun.Grips, grip => Assert.Equal(0, grip.LocalAngles.X, 0.01f));
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>In first-person view, the gun is held by additional arms.</summary>
    [Fact]
    public void Gun_Holstered_RemovesFirstPersonArms()
    {
        Take(AvatarItemType.Shotgun);
        Assert.NotNull(Item.Object.Find("Arm"));
        Avatar.Equipable.Holster();
        // Waits for the camera too, as the arms belong to the first-person view that holstering
        // ends.
        run.Until(() => Item.IsHolstered && MainCameraManager.Instance.CurrentCamera!.CameraType == CameraType.ThirdPerson);
        run.Frames(2);
        Assert.Null(Item.Object.Find("Arm"));
        Avatar.Equipable.Unholster();
        run.Until(() => Item.Object.Find("Arm") is not null);
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void Sword_HitsButton_PressesIt()
    {
        Take(AvatarItemType.Sword);
        var button = QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.ShootableButton)[0];
        // Stands below the button and 1.5 in front of it, within reach of the blade.
        Aim(button.WorldPosition - new Vector3(0, 1, 1.5f));
        Pull();
        // Hitting isn't enough: the logic behind the button has to receive the signal.
        run.Until(() => button.InputSignalReceiver is PlayerInputLogic { IsFiring: true });
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void SlapGun_ButtonIsAtArmLength_PressesIt()
    {
        // This pickup puts a slap gun in the hand. Take can't be used, because it waits for an
        // item of the pickup's own type.
        var pill = QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBPickupItemBase>()
            .First(pickup => pickup.Type == AvatarItemType.GrowthPack);
        Stand(pill.WorldPosition, Vector3.UnitZ);
        run.Until(() => Item.Type == AvatarItemType.SlapGun);
        var button = QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.ShootableButton)[0];
        // Half a unit farther away than in the test of the sword.
        Aim(button.WorldPosition - new Vector3(0, 1, 2));
        Pull();
        run.Until(() => button.InputSignalReceiver is PlayerInputLogic { IsFiring: true });
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void Shots_FromBehindWallOrEdge_FollowLineOfSight()
    {
        // The wall is 0.85 in front of the player, and the target stands behind it.
        using var other = Target(atWall, distance: 4);
        foreach (var item in (AvatarItemType[])[AvatarItemType.ThrowingStar, AvatarItemType.Flamethrower, AvatarItemType.ImpulseGun])
        {
            Take(item);
            Aim(atWall);
            Pull(0.3f);
            run.Frames(40);
        }
        // Waits for an answer, so that hits sent before it would have arrived. Only then does an
        // empty list mean that nothing went through.
        other.Ask(new UpdateGold());
        Assert.Empty(other.Received<WorldObjectCalled>());

        // At the second place the wall covers the hand but not the view, so shots have to go where
        // the crosshair points.
        Move(other, atEdge + new Vector3(0, 0, 4));
        foreach (var item in (AvatarItemType[])[AvatarItemType.SixShooter, AvatarItemType.ThrowingStar])
        {
            Take(item);
            Aim(atEdge);
            Pull();
            // Looks for the hit type of this weapon, since messages from the previous one are
            // still in the list.
            other.Until(() => Service() && other.Received<WorldObjectCalled>()
                .Any(call => call.Message.Hit?.InteractionType == Weapon.Of(item)!.Hit));
        }
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The server only knew a position where a wall was in the way, so hits had no effect.</summary>
    [Fact]
    public void Gun_FiredWhileRunningPastDoor_PositionIsReported()
    {
        // The test runs faster than players can.
        run.Options.SkipsCheatChecks = true;
        using var other = Target(distance: 6);
        Take(AvatarItemType.SixShooter);
        Aim();
        Input.FeedKey(Key.D, true);
        // Reports now, so that the time until the next regular report is known.
        QBGameControllerBase.OperationRequests.ReportPlace(Avatar.Id);
        // Others receive positions that are 100 ms apart. The next regular report is due after 200 ms.
        for (var sinceReport = Stopwatch.StartNew(); sinceReport.ElapsedMilliseconds < 120;)
            run.Frames(1);
        var place = Avatar.WorldPosition;
        Pull();
        Input.FeedKey(Key.D, false);
        other.Until(() => Service() && other.Received<LineOfFireUpdated>().Any());
        // Takes the events before the shot and picks the last position among them, which is what
        // others knew when the shot arrived. A position sent after the shot would be too late.
        var known = other.Events.TakeWhile(heard => (byte)heard.Code != MessageCode<LineOfFireUpdated>.Value)
            .Last(heard => (byte)heard.Code == MessageCode<WorldObjectUpdated>.Value);
        Assert.InRange(Vector3.Distance(place, new MessageBody(known.Parameters).Read<WorldObjectUpdated>().Position), 0, 0.5f);
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void Gun_FiredFromMovingPlatform_HitsTargetInCrosshair()
    {
        using var other = Target(track + new Vector3(0, 0.5f, 0), distance: 8);
        Take(AvatarItemType.SixShooter);
        // Picks the platform of CreateWorld by its Z coordinate. Single fails if the showroom ever
        // gets another one there.
        var platform = QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBMovingPlatform>()
            .Single(platform => MathF.Abs(platform.WorldPosition.Z - track.Z) < 1);
        Aim(platform.CubeModel!.WorldPosition + new Vector3(0, 0.6f, 0));
        // Waits until the avatar rides on the platform, well away from the middle.
        run.Until(() => Avatar.RigidBody!.Grounded && MathF.Abs(Avatar.WorldPosition.X) is > 3 and < 5);
        float before = Avatar.WorldPosition.X;
        // The target is at X = 0, so the shot is due when the camera passes it.
        run.Until(() => MathF.Abs(MainCameraManager.Instance.Transform.Position.X) < 0.2f);
        // Proves that the platform carried the avatar: from X = 4, for example, it moves about 4
        // units to the middle.
        Assert.InRange(MathF.Abs(Avatar.WorldPosition.X - before), 2.5f, 6);
        Pull();
        other.Until(() => Service() && other.Received<WorldObjectCalled>().Any());
        Assert.Empty(run.TakeErrors());
    }

    /// <param name="variant">1 is the model gun.</param>
    [Theory, InlineData(0), InlineData(1)]
    public void CubeGun_CubeWasBuilt_CanRemoveItAgain(int variant)
    {
        var ground = QBGameControllerBase.WOCM.GetSingletonWorldObject<QBCubeModelFineGrainedTerrain>()!;
        Take(AvatarItemType.CubeGun, variant);
        Aim(atWall - new Vector3(0, 0, 2));
        // The terrain on the server may already have entries, so only the difference is checked.
        int eventCount = run.AskServer(world => world.Terrain.Count);
        Pull();
        run.Until(() => AllCubes.Of(ground.PrototypeCubeModel).Count == 1);
        // One of ten cubes is used. The variant also decides which class of gun is in the hand.
        Assert.Equal((variant == 1, 9), (Item is PickupItemModelGun, Item.Quantity));
        run.Frames(40);
        // A long press removes a cube where a short one builds it.
        Pull(1.2f);
        // Building and removing each add an entry on the server, which makes at least two.
        run.Until(() => AllCubes.Of(ground.PrototypeCubeModel).Count == 0 && run.AskServer(world => world.Terrain.Count) >= eventCount + 2);
        // The removed cube returns to the gun.
        Assert.Equal(10, Item.Quantity);
        Assert.Empty(run.TakeErrors());
    }

    /// <param name="shots">The model gun fires as soon as it is ready, even if the button was released earlier.</param>
    [Theory, InlineData(0, 1), InlineData(1, 2)]
    public void CubeGun_ReleasedTooEarly_OnlyModelGunFiresLater(int variant, int shots)
    {
        Take(AvatarItemType.CubeGun, variant);
        Aim(atWall - new Vector3(0, 0, 2));
        Pull();
        // Comes before the gun is ready again. The normal gun forgets this press and keeps 9
        // cubes, while the model gun fires later and keeps 8.
        Pull();
        run.Frames(60);
        Assert.Equal(10 - shots, Item.Quantity);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>
    /// Builds the showroom with what these tests need in addition: faster stars, two vehicles, two
    /// walls and a moving platform.
    /// </summary>
    static Server.World CreateWorld()
    {
        var world = Showroom.Create();
        // The test takes one of them twice.
        foreach (var stars in world.Objects.Where(thing => thing.Data?.GetValueOrDefault("itemType") is (int)AvatarItemType.ThrowingStar))
            stars.Data!["respawnTime"] = 1;
        // The vehicles stand far behind the firing places, so they don't get in the way until a
        // test moves them.
        StandardItems.Of(QBWorldObjectDocumentationType.HamsterBall).Build(world).Position = new(0, 2, -40);
        StandardItems.Of(QBWorldObjectDocumentationType.Hovercraft).Build(world).Position = new(0, 2, -46);
        // A wall of 5 by 7 cells. Both walls share its prototype, and its cells are laid flat for
        // the platform.
        var slab = new Dictionary<IntVector, CubeCell>();
        for (int x = -2; x <= 2; x++)
            for (int y = 0; y < 7; y++)
                slab[new(x, y, 0)] = new(4);
        var wall = world.CreatePrototype(slab, 0.5f);
        world.CreateModel(WorldObjectType.CubeModel, world.Root.Id, atWall + new Vector3(0, 0.15f, 0.85f), wall);
        // At scale 0.5 the wall is 2.5 wide. Moved by 1.4, it ends just beside the middle of the
        // avatar, so it covers one side only.
        world.CreateModel(WorldObjectType.CubeModel, world.Root.Id, atEdge + new Vector3(1.4f, 0.15f, 0.85f), wall);
        // Begins 8 left of the track's middle and ends 16 farther right, so it passes the target
        // halfway. Subtracting 3 centers the cells, which then reach from -3 to 3.
        var lift = world.CreateWithParts(ObjectKinds.Of(BlueprintType.MovingPlatformGroup), world.Root.Id, track - new Vector3(8, 0, 0),
            _ => world.CreatePrototype(slab.Keys.Select(cell => KeyValuePair.Create(new IntVector(cell.X, 0, cell.Y - 3), new CubeCell(4))),
                1));
        world.PartOf(lift, "2").Position = new(16, 0, 0);
        ((DataDictionary)world.PartOf(lift, "Platform").Data!["BlueprintData"]!)["Velocity"] = "4 0 0";
        return world;
    }

    SimulatedClient Target(float distance) => Target(arena, distance);

    /// <summary>Adds another player in front of a position.</summary>
    SimulatedClient Target(Vector3 from, float distance)
    {
        // The caller has to dispose the client.
        var other = SimulatedClient.Join(run.Server, "Two");
        // Has to come before Move, which waits for an active avatar. This state is what puts the
        // player in the game.
        other.Send(new UpdateWorldObjectRunTimeData(other.AvatarId, new() { { "spawnRoleModeType", (int)SpawnRoleModeType.Playing } }));
        Move(other, from + new Vector3(0, 0, distance));
        return other;
    }

    void Move(SimulatedClient other, Vector3 place)
    {
        other.Stand(place);
        // The server's position isn't enough. The local client has to show the target there,
        // because it decides what a shot hits.
        run.Until(() => QBGameControllerBase.WOCM.GetWorldObjectClient(other.AvatarId) is { } avatar && avatar.SceneObject.IsActive
            && Vector3.Distance(avatar.WorldPosition, place) < 0.1f);
    }

    /// <summary>
    /// Returns true so that it can stand before a condition with &amp;&amp;, which is then checked
    /// after one more frame.
    /// </summary>
    bool Service()
    {
        run.Frames(1);
        return true;
    }

    /// <summary>
    /// Puts the avatar somewhere at once. The server would take such a jump for cheating, so its
    /// checks are off until it knows a position within 2 units of the new one. If they were off
    /// before, they stay off and there is no wait.
    /// </summary>
    void Stand(Vector3 place, Vector3 view)
    {
        bool isChecked = !run.Options.SkipsCheatChecks;
        run.Options.SkipsCheatChecks = true;
        Avatar.SetTransform(place, Rotations.Look(view));
        Avatar.ResetView();
        if (!isChecked)
            return;
        run.Until(() => Vector3.Distance(run.AskServer(world => world.Find(Avatar.Id)!.Position), place) < 2);
        run.Options.SkipsCheatChecks = false;
    }

    /// <summary>Waits until the camera is at rest and looks in the avatar's direction.</summary>
    void Aim(Vector3? from = null)
    {
        Stand(from ?? arena, Vector3.UnitZ);
        var view = MainCameraManager.Instance.Transform;
        // Ignores the height, because the camera may look down a little. A dot product above 0.999
        // means less than 3 degrees to the side. The distance excludes a camera that is still on
        // its way from the previous place.
        run.Until(() => Vector3.Dot(Vector3.Normalize(view.Forward with { Y = 0 }), Avatar.Transform.Forward) > 0.999f
            && Vector3.Distance(view.Position, Avatar.WorldPosition) < 8);
        // The camera has moved here from behind the avatar.
        run.Frames(40);
    }

    /// <summary>
    /// Goes to the first pickup of this type and variant and uses it until the avatar holds the
    /// item. It also waits for the camera that belongs to the item, as aiming depends on it. Waits
    /// in vain if the item can't be taken, so callers remove modifiers first.
    /// </summary>
    QBPickupItemBase Take(AvatarItemType type, int variant = 0)
    {
        var pickup = QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBPickupItemBase>()
            .First(pickup => (pickup.Type, pickup.VariantID) == (type, variant));
        Stand(pickup.WorldPosition, Vector3.UnitZ);
        // Players who hold another item have to press the button.
        run.Until(() =>
        {
            Avatar.SceneObject.Get<UseInteractorHandler>()!.Use();
            return Item.Type == type
                && (MainCameraManager.Instance.CurrentCamera!.CameraType == CameraType.FirstPersonCamera) == Item.ActivateGunModeOnEquip;
        });
        return pickup;
    }

    /// <summary>
    /// Holds the button for at least two frames, so that the game notices it, and gives the release
    /// two more. A second is 100 frames, so 0.5 holds it for 52.
    /// </summary>
    void Pull(float seconds = 0)
    {
        Input.FeedKey(Key.MouseLeft, true);
        run.Frames(2 + (int)(seconds * 100));
        Input.FeedKey(Key.MouseLeft, false);
        run.Frames(2);
    }
}
