/*
 * Runs a client on a small island and checks how a worn jetpack reacts to hits, jumps, fire,
 * weapons, bouncy cubes, a rotator and water. The constructor joins the game and waits until it is
 * initialized; each test then calls PutOn, after which Avatar.Group is the pack and Motor is the
 * motor on it. Tests place the pack with Drop, feed keys through the static Input and let time
 * pass through run. While the pack is worn, an enabled RigidBody stands for walking and a disabled
 * one for flying, so the tests wait on it to know which of the two they are checking.
 */
using System.Numerics;
using Pavuro.Client.Accessories;
using Pavuro.Client.Avatars;
using Pavuro.Client.GameModes;
using Pavuro.Client.Items;
using Pavuro.Client.Logic;
using Pavuro.Client.Npcs;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.Themes;
using Pavuro.Client.UI;
using Pavuro.Client.Vehicles;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Model;
using Pavuro.Server;

namespace Pavuro.Client.Tests.Vehicles;

public sealed class JetPackTest : IDisposable
{
    const byte Bouncy = 27;

    /// <summary>
    /// The spots lie apart so that a wearer at one doesn't touch the next: from place, the
    /// trampoline is 14 units away along Z, the rotator 30 along Z and 6 up, and the weapon 12
    /// along X and 2 up.
    /// </summary>
    static readonly Vector3 place = new(0, 6, 4), trampoline = new(0, 6, -10), rotator = new(0, 12, 34), weapon = new(12, 8, 4);

    readonly RunningGame run = new(static options => options.SampleWorld = static () =>
    {
        var world = SmallIsland.Create();
        StandardItems.Of(QBWorldObjectDocumentationType.SmallJetpack).Build(world).Position = place;
        StandardItems.Of(QBWorldObjectDocumentationType.HorizontalRotator).Build(world).Position = rotator;
        // Half a unit above the pack's spot, so that a wearer who just stands there touches the
        // fire.
        world.Create(WorldObjectType.Fire, world.Root.Id, place + Vector3.UnitY / 2);
        world.Create(WorldObjectType.PickupItemSpawner, world.Root.Id, weapon,
            data: new() { ["itemType"] = (int)AvatarItemType.SixShooter });
        // The trampoline is a model with a single cell at the grid's origin. It serves as bouncy
        // ground from above and as a bouncy wall from the side.
        world.CreateModel(WorldObjectType.CubeModel, world.Root.Id, trampoline,
            world.CreatePrototype([KeyValuePair.Create(default(IntVector), new CubeCell(Bouncy))], 4));
        return world;
    });

    public JetPackTest()
    {
        run.Join();
        // Avatar suppresses the null check on PlayAvatar, so nothing may use it before the game is
        // initialized.
        run.Until(() => QBGameControllerBase.IsInitialized);
    }

    static QBAvatarLocal Avatar => QBGameControllerBase.LocalPlayer.PlayAvatar!;

    public void Dispose()
    {
        // Some tests end while Space is still held. Input is static, so its keys don't belong to
        // this run and must be reset separately.
        Input.Reset();
        run.Dispose();
    }

    /// <summary>Pushes used to end after one step on the ground, and had no effect in flight.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void Wearer_IsHit_IsPushedAway(bool isFlying)
    {
        PutOn();
        run.Until(() => Avatar.RigidBody.Enabled && Avatar.RigidBody.Grounded, seconds: 10);
        Avatar.InteractableLocal.RemoveModifier(AvatarModifierPackageType.SpawnProtection, -1);
        // For the walking case this feeds a released key, so the wearer stays on the ground.
        Input.FeedKey(Key.Space, isFlying);
        // The body is enabled on the ground and disabled in flight, so the comparison waits for a
        // start if isFlying is true and otherwise holds at once. Spawn protection must be gone too
        // before the hits count.
        run.Until(() => Avatar.RigidBody.Enabled != isFlying
            && !Avatar.InteractableLocal.HasModifier(AvatarModifierPackageType.SpawnProtection));
        // The first hit goes to the pack, which has to pass the push on to its wearer.
        Push(Avatar.Group!, InteractionPackageType.ImpulseGunHit);
        // Explosions hit the wearer directly.
        Push(Avatar, InteractionPackageType.ProximityDamageAndImpulse);

        void Push(QBWorldObjectClient target, InteractionPackageType hit)
        {
            // Each push is measured from where the wearer is now, so the way covered in the first
            // doesn't count for the second. Only X is compared, because thrust and gravity change
            // the height.
            float start = Avatar.WorldPosition.X;
            target.ReceiveInteractionPackage(new(hit, new Vector3(2000, 400, 0)), null);
            run.Frames(30);
            Assert.InRange(Avatar.WorldPosition.X - start, 3, 6);
        }
    }

    /// <summary>The wearer's jump used to be added to the thrust, so that every start was a high leap.</summary>
    [Fact]
    public void Wearer_TapsJump_LiftsOffSlightly()
    {
        PutOn();
        run.Until(() => Avatar.RigidBody.Enabled && Avatar.RigidBody.Grounded, seconds: 10);
        Input.FeedKey(Key.Space, true);
        run.Until(() => !Avatar.RigidBody.Enabled);
        // The key is released as soon as flight begins, which keeps the thrust as short as a tap.
        Input.FeedKey(Key.Space, false);
        run.Frames(10);
        // With place at height 6, the wearer must be between 6.05 and 6.5 after ten frames: off
        // the ground, but without a leap.
        Assert.InRange(Avatar.WorldPosition.Y - place.Y, 0.05f, 0.5f);
    }

    /// <summary>The eye also touches the jetpack, and used to throw its wearer twice as fast as others.</summary>
    [Fact]
    public void OculusEye_TouchesWearer_PushesThemOnce()
    {
        PutOn();
        run.Until(() => Avatar.RigidBody.Enabled && Avatar.RigidBody.Grounded, seconds: 10);
        Avatar.InteractableLocal.RemoveModifier(AvatarModifierPackageType.SpawnProtection, -1);
        // Only the ghost's Visualization child is copied, so the eye stays where the test puts it,
        // just in front of the wearer.
        var eye = TemplatePool.Instance.FindTemplate(typeof(QBAdvancedGhost))!.Find("Visualization")!.Copy();
        eye.Transform.Position = Avatar.WorldPosition + new Vector3(0, 1, 0.6f);
        run.Until(() => Avatar.VelocityAbsolute.Length() > 20);
        // A second push would arrive in these frames and lift the speed above the upper limit.
        run.Frames(5);
        Assert.InRange(Avatar.VelocityAbsolute.Length(), 20, 45);
        eye.Destroy();
    }

    /// <summary>Players with a jetpack used to pass through fires unharmed.</summary>
    [Fact]
    public void Fire_TouchesJetpack_BurnsWearer()
    {
        PutOn();
        // Fire can hurt repeatedly and other causes may come in between, so the set only records
        // which causes occurred.
        HashSet<PlayerKilledByType> causes = [];
        Avatar.OnDamageTaken += (_, _, cause) => causes.Add(cause);
        run.Until(() => causes.Contains(PlayerKilledByType.Fire), seconds: 10);
        var pack = (QBJetPack)Avatar.Group!;
        // The burn must reach the wearer only; the pack's own health stays full.
        Assert.Equal(pack.DefaultHealth, pack.Health.Value);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>Players used to lose what they carried as soon as they touched a weapon.</summary>
    [Fact]
    public void Wearer_CarriesWeaponAndTouchesAnother_KeepsIt()
    {
        PutOn();
        var hands = Avatar.SceneObject.Get<AvatarPickupOwner>()!;
        run.Equip(Avatar, AvatarItemType.Bazooka);
        Stay();
        Assert.Equal(AvatarItemType.Bazooka, hands.CurrentItem!.Type);
        // The counter-check: with empty hands, the same stay must yield the spawner's weapon. This
        // proves that the wearer really touched it before.
        Avatar.SceneObject.Get<QBEquipable>()!.Unequip();
        Stay();
        Assert.Equal(AvatarItemType.SixShooter, hands.CurrentItem!.Type);
        Assert.Empty(run.TakeErrors());

        void Stay()
        {
            // The pack is put back every two frames, because it would otherwise fall or drift out
            // of the spawner's reach.
            for (int i = 0; i < 10; i++)
            {
                Drop(weapon);
                run.Frames(2);
            }
        }
    }

    /// <summary>Players used to bounce as soon as they walked, however long after they had touched bouncy ground.</summary>
    [Fact]
    public void Wearer_BouncesAndLandsElsewhere_StaysOnGround()
    {
        PutOn();
        Drop(trampoline + 12 * Vector3.UnitY);
        // A falling pack has a negative Y velocity, so a value above 3 can only come from the
        // bounce.
        run.Until(() => Motor.Velocity.Y > 3, seconds: 10);
        run.Frames(5);
        Drop(place + 2 * Vector3.UnitY);
        run.Until(() => Avatar.RigidBody.Enabled && Avatar.RigidBody.Grounded, seconds: 10);
        // The height is checked in each of 100 frames, since a hop in between would go unnoticed
        // in a single check at the end.
        for (int i = 0; i < 100; i++)
        {
            run.Frames(1);
            Assert.InRange(Avatar.WorldPosition.Y, place.Y - 0.5f, place.Y + 0.5f);
        }
    }

    /// <summary>The jetpack used to repeat the bounce at its next start, however long after the wearer had walked into the wall.</summary>
    [Fact]
    public void Wearer_WalksIntoBouncyWall_StartsStraightUpLater()
    {
        PutOn();
        // This is 7 units before the block on its negative Z side. The W key leads towards
        // positive Z, so a bounce off the wall shows as a velocity below -3.
        Drop(trampoline + new Vector3(0, 2, -7));
        run.Until(() => Avatar.RigidBody.Enabled && Avatar.RigidBody.Grounded, seconds: 10);
        Input.FeedKey(Key.W, true);
        run.Until(() => Motor.Velocity.Z < -3, seconds: 10);
        Input.FeedKey(Key.W, false);
        // The squared length below 0.01 means a speed below 0.1: the wearer must have come to
        // rest, or leftover motion would shift the start.
        run.Until(() => Avatar.RigidBody.Enabled && Motor.Velocity.LengthSquared() < 0.01f, seconds: 10);
        float start = Avatar.WorldPosition.Z;
        Input.FeedKey(Key.Space, true);
        run.Until(() => Avatar.WorldPosition.Y > place.Y + 2, seconds: 10);
        Assert.Equal(start, Avatar.WorldPosition.Z, 0.1f);
    }

    /// <summary>The rotator used to throw players who had landed on it and started somewhere else, faster with the distance.</summary>
    [Fact]
    public void Wearer_HasLandedOnRotator_StartsStraightUpElsewhere()
    {
        PutOn();
        run.Until(() => Avatar.RigidBody.Enabled && Avatar.RigidBody.Grounded, seconds: 10);
        // Kept so that the wearer can be returned by moving the controller alone. Drop would also
        // reset the motor, and with it the state this test is about.
        var ground = Avatar.RigidBody.Controller.Transform.Position;
        Drop(rotator + 3 * Vector3.UnitY);
        run.Until(() => Avatar.RigidBody.Enabled && IsCarried(), seconds: 10);
        run.Frames(10);
        // As if the wearer had walked there.
        Avatar.RigidBody.Controller.Transform.Position = ground;
        run.Frames(10);
        Assert.True(Avatar.RigidBody.Enabled && Avatar.RigidBody.Grounded && !IsCarried());
        var start = Avatar.WorldPosition;
        Input.FeedKey(Key.Space, true);
        run.Until(() => Avatar.WorldPosition.Y > place.Y + 2, seconds: 10);
        // The end position takes over the starting height, so the distance covers sideways motion
        // only.
        Assert.Equal(0, Vector3.Distance(start, Avatar.WorldPosition with { Y = start.Y }), 0.1f);

        // The wearer is carried if the object they stand on is registered as a moving cube model.
        static bool IsCarried() => QBGameControllerBase.Game.Movers.ByCubeModel.ContainsKey(Avatar.RigidBody.GroundState.WoId);
    }

    /// <summary>Players who started in shallow water used to fly as if they were still in it.</summary>
    [Fact]
    public void Wearer_StartsInShallowWater_FliesFreely()
    {
        // The surface is at height 6.5, so the wearer stands in water at place and has left it at
        // height 8, where the last check is made.
        run.Add<QBWaterPlane>(RunningGame.FreeIds, WorldObjectType.WaterPlane, position: place + Vector3.UnitY / 2).Initialize();
        PutOn();
        run.Until(() => Avatar.InteractableLocal.HasModifier(AvatarModifierPackageType.Underwater));
        Input.FeedKey(Key.Space, true);
        run.Until(() => Avatar.WorldPosition.Y > place.Y + 2, seconds: 10);
        Assert.False(Avatar.InteractableLocal.HasModifier(AvatarModifierPackageType.Underwater));
    }

    /// <summary>Players who held the jump button drowned without any warning.</summary>
    [Fact]
    public void Wearer_UnderWater_SeesRemainingBreath()
    {
        PutOn();
        Input.FeedKey(Key.Space, true);
        var water = QBGameControllerBase.WaterPlaneManager!;
        (water.WaterLevel, water.IsActive) = (place.Y + 10, true);
        // The meter is inactive until it is needed, so the search has to include inactive objects.
        var meter = Scenes.FindFirst<GameMeterHandler>()!.Object.GetBelow<GameMeterBreath>(includeInactive: true)!;
        run.Until(() => Avatar.RigidBody.Oxygen < 19, seconds: 10);
        Assert.True(meter.Object.ActiveSelf);
        Assert.False(meter.WayUp!.ActiveSelf);
    }

    /// <summary>Players were revived in the air, or not at all if the ceiling was low.</summary>
    [Fact]
    public void Wearer_Walks_CanBeRevivedOnGround()
    {
        PutOn();
        var state = QBGameControllerBase.SpawnRoleDataMediatorLocal.ReviveState.Value;
        run.Until(() => Avatar.RigidBody.Enabled && Avatar.RigidBody.Grounded, seconds: 10);
        // Positions stored before this moment are dropped, so the one found next was recorded
        // while walking with the pack.
        state.ResetSafePostions();
        run.Until(() => state.CanSafelySpawn, seconds: 10);
        Assert.Equal(0, Vector3.Distance(Avatar.WorldPosition, state.GetSafeGroundedPositions[0].Position), 0.1f);
        // The wearer dies 34 units above the ground. Only the stored ground position can then lead
        // to Revive.
        Drop(place with { Y = 40 });
        Avatar.InteractableLocal.TakeDamage(1000, null, PlayerKilledByType.Fire);
        run.Until(() => Avatar.CurrentState != AvatarRuntimeState.Playing);
        Assert.Equal(AvatarRuntimeState.Revive, Avatar.CurrentState);
    }

    /// <summary>Things on the back used to stick out of the jetpack.</summary>
    [Fact]
    public void AccessoryOnBack_JetpackWorn_IsHidden()
    {
        AccessoryLoader.Add("thing", new() { Shape = "Red 2x4" });
        Avatar.Body!.Accessories.Wear([new(1, AccessorySlotType.Head, 0, 1, "thing"), new(2, AccessorySlotType.Back, 0, 1, "thing")]);
        PutOn();
        Assert.Equal((true, false), (IsShown(AccessorySlotType.Head), IsShown(AccessorySlotType.Back)));
        Avatar.LeaveSeat();
        // Checked without a frame in between: leaving the seat itself has to show the accessory
        // again.
        Assert.True(IsShown(AccessorySlotType.Back));

        static bool IsShown(AccessorySlotType slot) => Avatar.Body!.Accessories.Attached[slot].Object.GetBelow<MeshRenderer>()!.Enabled;
    }

    static VehicleMotorBase Motor => Avatar.Group!.SceneObject.Get<VehicleMotorBase>()!;

    void PutOn()
    {
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        Avatar.SetTransform(place, Quaternion.Identity);
        // Use is tried until it returns true. That only requests the seat, so the next line waits
        // until the avatar really sits in it.
        run.Until(Avatar.SceneObject.Get<UseInteractorHandler>()!.Use);
        run.Until(() => Avatar.IsSeated);
    }

    /// <summary>
    /// Moves the pack together with its wearer, so it needs a seated avatar. The motor is reset
    /// after the move and starts afresh from the new position.
    /// </summary>
    static void Drop(Vector3 from)
    {
        Avatar.Group!.WorldPosition = from;
        Motor.Reset();
    }
}
