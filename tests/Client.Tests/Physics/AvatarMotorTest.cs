/*
 * Moves an avatar over cube terrain and compares the positions, velocities and events of its
 * AvatarMotor with expected ranges. A test usually adds geometry to the shared CubePlace, then
 * creates a Walker at a feet position, with hooks such as Boosts, Water or RoleSize where it needs
 * them. Walk moves it for a number of seconds and Step for a single physics step. AddSlope builds
 * ramps and Highest measures jumps. Many limits rest on the same figures: a full speed just below
 * 8, jumps of about 1.05 to 5.1, and a body radius of 0.45.
 */
using System.Numerics;
using Pavuro.Client.Avatars;
using Pavuro.Client.Progression;
using Pavuro.Client.Roles;
using Pavuro.Client.Themes;
using Pavuro.Cubes;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Physics;

public sealed class AvatarMotorTest : IDisposable
{
    /// <summary>
    /// Ids of cube materials, passed to AddFloor and AddBlock where the surface changes how the
    /// avatar moves.
    /// </summary>
    const byte Ice = 25, Bouncy = 27, Parkour = 29;

    readonly CubePlace place = new();

    public AvatarMotorTest() => new QBMaterialRepository().AddMaterials(Server.Materials.Describe());

    public void Dispose()
    {
        place.Dispose();
        SessionState.End();
    }

    /// <summary>
    /// The height of a jump depends on how long the key is held: a tap gives about 1.05, holding it
    /// gives about 5.1. Other tests derive their limits from these values.
    /// </summary>
    [Fact]
    public void Avatar_RunsAndJumps_ReachesSpeedAndHeight()
    {
        place.AddFloor();
        using var walker = new Walker(new(0.3f, 0.5f, 0.2f));
        walker.Walk(Vector3.UnitX, 1);
        Assert.InRange(walker.Motor.Velocity.X, 7.8f, 8);
        float before = walker.Feet.X;
        // Without a direction the avatar brakes. It may slide a little, but by less than one unit.
        walker.Walk(default, 1);
        Assert.InRange(walker.Feet.X - before, 0.4f, 0.9f);
        Assert.InRange(walker.Feet.Y, 0, 0.01f);

        Assert.Equal(1.05f, Highest(walker, pressed: 0.02f), 0.1f);
        Assert.Equal(5.1f, Highest(walker, pressed: 2), 0.1f);
    }

    [Fact]
    public void Boosts_Active_IncreaseSpeedAndJumpHeight()
    {
        place.AddFloor();
        // The settings are percentages to add: 50 turns a speed of about 7.9 into 11.8, and 100
        // doubles the tap jump from 1.05 to 2.1.
        var boosts = new BoostController(key => key == GameBoosterSettingType.Speed ? 50 : 100);
        boosts.ActivateBoost(BoostType.MovementSpeedFloatMultiplier);
        using var walker = new Walker(new(0, 0.01f, 0), new() { Boosts = boosts });
        walker.Walk(Vector3.UnitX, 1);
        Assert.Equal(11.8f, walker.Motor.Velocity.X, 0.1f);
        boosts.ActivateBoost(BoostType.JumpPowerFloatMultiplier);
        walker.Walk(default, 1);
        Assert.Equal(2.1f, Highest(walker, pressed: 0.02f), 0.15f);
    }

    /// <summary>Far from the origin, positions are rounded to fractions of a millimeter. That must not count as speed.</summary>
    [Fact]
    public void Avatar_StandsStill_NeverDrifts()
    {
        place.AddBlock(new(-330, 6, -130), new(-320, 7, -120));
        place.AddBlock(new(-320, 6.5f, -130), new(-310, 7.25f, -120));
        // The first place is on the lower block, the second on the higher one, and the third only
        // 0.1 from the seam at x = -320, where the ground rises by 0.25.
        foreach (var feet in new Vector3[] { new(-325.3f, 7.01f, -124.7f), new(-317.37f, 7.26f, -121.11f), new(-319.9f, 7.26f, -121.11f) })
        {
            using var walker = new Walker(feet);
            walker.Walk(new(0.6f, 0, 0.8f), 0.2f);
            // Gives the avatar time to brake and settle, so that only drift is measured
            // afterwards. Less than 0.001 in 600 seconds means that even a speed of 0.000002 would
            // fail.
            walker.Walk(default, 3);
            var before = walker.Feet;
            walker.Walk(default, 600);
            Assert.True(Vector3.Distance(before, walker.Feet) < 0.001f, $"from {before} to {walker.Feet}");
        }
    }

    /// <summary>Seams between cubes and chunks are no obstacles in any direction.</summary>
    [Fact]
    public void Avatar_RunsOnLevelGround_KeepsSpeed()
    {
        place.AddFloor();
        using var walker = new Walker(default);
        // Steps of 11 degrees give 33 directions, of which only the first is parallel to an axis.
        // The others cross the seams at changing angles.
        for (int degrees = 0; degrees < 360; degrees += 11)
        {
            walker.Feet = new(0.1f, 0.01f, 0.2f);
            var (sin, cos) = MathF.SinCos(degrees * MathF.PI / 180);
            walker.Walk(new(sin, 0, cos), 1);
            for (int i = 0; i < 300; i++)
            {
                walker.Step();
                Assert.True(walker.Motor.Velocity.Length() > 7.8f, $"{degrees}: {walker.Motor.Velocity} at {walker.Feet}");
            }
        }
    }

    /// <summary>Quarters of a cell by which each cube of a slope rises over its length, or leans back over its height.</summary>
    [Theory]
    [InlineData(1, false)]
    [InlineData(2, false)]
    [InlineData(4, false)]
    [InlineData(3, true)]
    [InlineData(2, true)]
    [InlineData(1, true)]
    public void Avatar_RunsUpSlope_KeepsSpeed(int quarters, bool leansBack)
    {
        place.AddFloor(half: 12);
        AddSlope(quarters, leansBack);
        using var walker = new Walker(new(0.1f, 0.01f, -3));
        walker.Direction = Vector3.UnitZ;
        // Brings the avatar onto the slope before anything is measured. The limit of 200 steps
        // ends the loop if it can't climb, and the check of the distance then fails.
        for (int i = 0; i < 200 && walker.Feet.Y < 0.5f; i++)
            walker.Step();
        var before = walker.Feet;
        walker.Walk(Vector3.UnitZ, 0.2f);
        // The distance is measured along the slope, not on the map: 0.2 seconds at nearly 8 make
        // about 1.6.
        Assert.InRange(Vector3.Distance(before, walker.Feet), 1.2f, 1.7f);
    }

    /// <summary>Each step of a run up a steep slope added another jump, which threw players 35 m high.</summary>
    [Fact]
    public void Jump_RunningUpSteepSlope_IsNotRepeated()
    {
        place.AddFloor(half: 12);
        AddSlope(quarters: 1, leansBack: true);
        using var walker = new Walker(default);
        // Shifts the start of the jump by one physics step per round, so that it happens at
        // different points of the floor and the slope.
        for (int delay = 0; delay < 30; delay++)
        {
            walker.Feet = new(0.1f, 0.01f, -3);
            walker.Walk(Vector3.UnitZ, 0.4f + delay * Time.FixedDelta);
            // The slope itself is 12 m high.
            Assert.InRange(Highest(walker, pressed: 0.8f), 5, 15);
        }
    }

    /// <summary>
    /// Runs against a block that is low enough to climb, once without a jump and then with a tap at
    /// 15 different moments around the contact. The greatest height shows both that the avatar got
    /// up and that the step didn't throw it higher.
    /// </summary>
    [Theory]
    [InlineData(0.1f)]
    [InlineData(0.5f)]
    [InlineData(0.75f)]
    [InlineData(0.92f)]
    public void Avatar_RunsOverStep_ClimbsWithoutExtraHeight(float height)
    {
        place.AddFloor(half: 12);
        place.AddBlock(new(-5, 0, 2), new(5, height, 12));
        using var walker = new Walker(default);
        for (int delay = 0; delay < 16; delay++)
        {
            walker.Feet = new(0.1f, 0.01f, -5);
            float highest = 0;
            walker.Direction = Vector3.UnitZ;
            for (int i = 0; i < 100; i++)
            {
                // The jump is pressed for a single step, from step 39 to step 53. Such a tap
                // reaches about 1.05, so 1.4 above the block leaves some margin, while plain
                // climbing gets only 0.15.
                walker.Jump = delay > 0 && i == 38 + delay;
                walker.Step();
                highest = MathF.Max(highest, walker.Feet.Y);
            }
            Assert.InRange(highest, height, delay == 0 ? height + 0.15f : height + 1.4f);
        }
    }

    /// <summary>
    /// Two walls meet in a corner at x = 5 and z = 5. The first run is diagonal and must keep its
    /// sideways part, and the later ones press into the corner from three angles and must come to
    /// rest.
    /// </summary>
    [Fact]
    public void Avatar_RunsIntoWalls_SlidesAndStopsInCorners()
    {
        place.AddFloor(half: 12);
        place.AddBlock(new(-12, 0, 5), new(12, 3, 6));
        place.AddBlock(new(5, 0, -12), new(6, 3, 12));
        using var walker = new Walker(new(-5, 0.01f, 3));
        walker.Walk(Vector3.Normalize(new(1, 0, 1)), 1);
        // The part of the full speed along the wall is about 5.6, because the run is diagonal.
        // After one second the avatar hasn't reached the second wall yet.
        Assert.True(walker.Motor.Velocity.X > 4, $"stuck at the wall: {walker.Motor.Velocity} at {walker.Feet}");
        foreach (var direction in new Vector3[] { new(1, 0, 0.1f), new(1, 0, 1), new(0.1f, 0, 1) })
        {
            walker.Walk(Vector3.Normalize(direction), 2);
            var before = walker.Feet;
            walker.Walk(Vector3.Normalize(direction), 0.5f);
            Assert.True(Vector3.Distance(before, walker.Feet) < 0.0001f, "moves while standing in a corner");
        }
    }

    /// <summary>Between the corner of a platform under the feet and one at hip height, which doesn't count as ground.</summary>
    [Fact]
    public void Avatar_BetweenTwoCorners_CanWalkOut()
    {
        place.AddBlock(new(-1.25f, -0.25f, -2.25f), new(-0.75f, 0.25f, -1.75f));
        place.AddBlock(new(-0.25f, 0.4f, -2.25f), new(0.25f, 0.877f, -1.75f));
        place.AddBlock(new(-0.75f, 0.75f, -1.25f), new(-0.25f, 1.25f, -0.75f));
        // The feet start 0.0125 below the top of the first block and just outside its corner, so
        // small changes to these numbers lose the situation. There is no floor, which is why only
        // X is checked.
        using var walker = new Walker(new(-0.6775f, 0.2375f, -1.702f));
        walker.Walk(Vector3.Normalize(new(-0.96f, 0, -0.28f)), 0.5f);
        Assert.True(walker.Feet.X < -2, $"{walker.Feet}");
    }

    /// <summary>Where a slope meets the ceiling, the body can move along the line where both touch it.</summary>
    [Fact]
    public void Avatar_InWedge_MovesAlongIt()
    {
        var hall = place.Prototype(1);
        // Lowers the top of the cube. A height of one quarter of the cell counts 5 in a corner
        // value, so 15 leaves the edge at low z a quarter high, and 20 brings the other edge down
        // to the bottom. The space below the ceiling shrinks from 2 to 1.75 over this ramp.
        var corners = CubeBase.IdentityByteCorners;
        for (int i = 0; i < 4; i++)
            corners[i] -= (byte)(i < 2 ? 15 : 20);
        for (int x = -12; x <= 12; x++)
        {
            for (int z = -3; z <= 3; z++)
            {
                hall.AddCube(new(x, -1, z), new(new CubeCell(21)));
                hall.AddCube(new(x, 2, z), new(new CubeCell(21)));
            }
            hall.AddCube(new(x, 0, 0), new(new CubeCell(corners, Cube.CreateMaterialArray(21))));
        }
        place.Add(hall);
        using var walker = new Walker(new(5, -0.49f, 2));
        walker.Walk(-Vector3.UnitZ, 1);
        // Mostly sideways, but with a part that keeps pressing into the wedge. An avatar that
        // sticks there wouldn't get from x = 5 to below 0.
        walker.Walk(Vector3.Normalize(new(-0.94f, 0, -0.34f)), 1);
        Assert.True(walker.Feet.X < 0, $"{walker.Feet}");
    }

    /// <summary>Between a wall and a slope that is too steep to climb, with nothing under the feet.</summary>
    [Fact]
    public void Avatar_InGroove_WalksAlongIt()
    {
        var rocks = place.Prototype(4);
        // Taking 25 off moves two top corners inwards by a quarter of the width. With cubes of
        // size 4, this leaves a groove that is 1 wide at the top and closes at the bottom, so an
        // avatar 0.9 wide sinks in only a little.
        var corners = CubeBase.IdentityByteCorners;
        corners[1] -= 25;
        corners[2] -= 25;
        for (int z = -3; z <= 3; z++)
        {
            rocks.AddCube(new(0, 0, z), new(new CubeCell(corners, Cube.CreateMaterialArray(21))));
            rocks.AddCube(new(1, 0, z), new(new CubeCell(21)));
        }
        place.Add(rocks);
        using var walker = new Walker(new(1.5f, 2.5f, 5));
        // Lets the avatar drop into the groove before its way along it is measured.
        walker.Walk(default, 1);
        float before = walker.Feet.Z;
        walker.Walk(-Vector3.UnitZ, 1);
        Assert.True(walker.Feet.Z < before - 4, $"{walker.Feet}");
        Assert.InRange(walker.Feet.Y, 0, 2);
    }

    /// <summary>
    /// On ice, the avatar must still be sliding one second after the direction is released. On the
    /// bouncy block, it must come back to the height it fell from, four times in a row.
    /// </summary>
    [Fact]
    public void Avatar_IceAndBouncyCubes_SlidesAndBouncesBack()
    {
        place.AddFloor(Ice);
        using var walker = new Walker(new(-20, 0.01f, 0));
        walker.Walk(Vector3.UnitX, 2);
        walker.Walk(default, 1);
        Assert.True(walker.Motor.Velocity.X > 4);

        place.AddBlock(new(-3, 0, -30), new(3, 1, -24), Bouncy);
        walker.Feet = new(0, 5, -27);
        for (int i = 0; i < 4; i++)
        {
            float highest = 0;
            // One round covers about a fall and the rise after it. Heights count only from step 27
            // on, because the start of the fall would otherwise always supply the expected 5.
            for (int step = 0; step < 53; step++)
            {
                walker.Step();
                if (step > 26)
                    highest = MathF.Max(highest, walker.Feet.Y);
            }
            Assert.Equal(5, highest, 0.3f);
        }
    }

    /// <summary>In every step of a fall onto a trampoline.</summary>
    [Fact]
    public void Avatar_MovedElsewhereBeforeBounce_StaysOnGround()
    {
        place.AddFloor(Ice);
        place.AddBlock(new(-3, 0, -30), new(3, 1, -24), Bouncy);
        using var walker = new Walker(default);
        // Varies the length of the fall, so that the move comes before, during and after the first
        // contact. A bounce that was still pending would lift the avatar off the ice.
        for (int steps = 1; steps < 40; steps++)
        {
            walker.Feet = new(0, 5, -27);
            for (int i = 0; i < steps; i++)
                walker.Step();
            walker.Feet = new(0, 0.01f, 0);
            walker.Walk(default, 0.1f);
            Assert.Equal(0, walker.Feet.Y, 0.1f);
        }
    }

    /// <summary>
    /// Covers three cases: a jump off a wall after a run, the same from right beside the wall, and
    /// the skill that allows one more jump in the air. The key is released between jumps, because
    /// holding it doesn't start another one.
    /// </summary>
    [Fact]
    public void Jump_ParkourWallOrDoubleJumpSkill_JumpsAgain()
    {
        place.AddFloor(half: 12);
        place.AddBlock(new(2, 0, -5), new(3, 12, 5), Parkour);
        using (var walker = new Walker(new(0, 0.01f, 0)))
        {
            var (jumps, wallJumps) = (0, 0);
            walker.Motor.OnJump += () => jumps++;
            walker.Motor.OnWallJump += () => wallJumps++;
            walker.Walk(Vector3.UnitX, 0.5f, jump: true);
            walker.Walk(Vector3.UnitX, 0.04f);
            walker.Walk(Vector3.UnitX, 0.1f, jump: true);
            // A wall jump raises both events, so two jumps in total include the one off the wall.
            Assert.Equal((2, 1), (jumps, wallJumps));
            Assert.True(walker.Motor.Velocity.X < -2);
        }
        // Right beside the wall, players can jump off it at once.
        using (var walker = new Walker(new(1.5f, 0.01f, 0)))
        {
            int wallJumps = 0;
            walker.Motor.OnWallJump += () => wallJumps++;
            walker.Walk(default, 0.1f);
            walker.Walk(Vector3.UnitX, 0.06f, jump: true);
            walker.Walk(Vector3.UnitX, 0.06f);
            walker.Walk(Vector3.UnitX, 0.06f, jump: true);
            Assert.Equal(1, wallJumps);
        }

        var skills = new PavuroSettingsCollectionBase("AvatarSettings", null);
        skills.AddChild(new PavuroSettingNumericBase<int>("DoubleJump", 1, 0, 1, skills));
        var manager = new WorldObjectSkillDataManager();
        manager.Initialize(skills);
        using var jumper = new Walker(new(-5, 0.01f, 0), skills: manager);
        jumper.Walk(default, 0.1f);
        jumper.Walk(default, 0.04f, jump: true);
        // The first press in the air uses up the double jump and increases the upward speed. The
        // second must do nothing until the avatar has landed.
        for (int i = 0; i < 2; i++)
        {
            jumper.Walk(default, 0.26f);
            float before = jumper.Motor.Velocity.Y;
            jumper.Walk(default, 0.04f, jump: true);
            Assert.Equal(i == 0, jumper.Motor.Velocity.Y > before);
            Assert.Equal(i == 0, jumper.Motor.IsAirJumping);
        }
    }

    /// <summary>
    /// Oxygen starts at 20 and falls by 1 per second under water. After 19.5 seconds there is no
    /// damage yet. After 22 seconds, 2 of them without oxygen have cost about 10 health.
    /// </summary>
    [Fact]
    public void Avatar_UnderWater_SlowsFloatsAndRunsOutOfOxygen()
    {
        place.AddFloor(half: 20);
        var water = SceneObject.Create("Water").Add(new WaterPlaneManager());
        (water.WaterLevel, water.IsActive) = (6, true);
        var role = new SpawnRoleVariable<SpawnRoleModeType>(SpawnRoleModeType.Playing);
        using var walker = new Walker(new(0, 0.01f, 0), new() { Water = water, RoleMode = role });
        float damageTaken = 0;
        // Damage with another cause counts as 1000, so that it can't pass as drowning.
        walker.Interactable.OnDamageTaken += (amount, _, cause) => damageTaken += cause == PlayerKilledByType.Environmental ? amount : 1000;
        walker.Walk(Vector3.UnitX, 2);
        Assert.InRange(walker.Motor.Velocity.X, 3, 6);
        walker.Walk(default, 17.5f);
        Assert.Equal(0, damageTaken);
        walker.Walk(default, 2.5f);
        Assert.Equal(10, damageTaken, 0.5f);
        // A reset of the motor alone doesn't refill the oxygen, but the change of the role's mode
        // does.
        walker.Motor.Reset();
        Assert.Equal(0, walker.Motor.Oxygen);
        role.Set(SpawnRoleModeType.Dead);
        Assert.Equal(20, walker.Motor.Oxygen);
        walker.Walk(default, 1.5f, jump: true);
        Assert.True(walker.Feet.Y > 4.5f);
        // Staying under water for these 1.5 seconds would leave less than 19, so the head must
        // have come out in time.
        Assert.True(walker.Motor.Oxygen > 19);
        water.Object.Destroy();
    }

    /// <summary>Giants drowned with their heads in the air, and shrunken players could breathe on the ground of the same water.</summary>
    [Theory]
    [InlineData(2, 2.2f, 2.8f)]
    [InlineData(0.25f, 0.3f, 0.35f)]
    public void Avatar_GiantOrShrunkenInShallowWater_RunsOutOfOxygenOnceHeadIsUnderWater(float size, float shallow, float deep)
    {
        place.AddFloor(half: 12);
        var water = SceneObject.Create("Water").Add(new WaterPlaneManager());
        (water.WaterLevel, water.IsActive) = (shallow, true);
        using var walker = new Walker(new(0, 0.01f, 0), new() { Water = water, RoleSize = () => size });
        // Divided by the size, the shallow levels are 1.1 and 1.2 and both deep ones 1.4, so the
        // height of the mouth has to grow and shrink with the body.
        walker.Walk(default, 3);
        Assert.Equal(20, walker.Motor.Oxygen);
        water.WaterLevel = deep;
        walker.Walk(default, 3);
        Assert.Equal(17, walker.Motor.Oxygen, 0.1f);
        water.Object.Destroy();
    }

    /// <summary>
    /// Three falls from rising heights: the first does nothing, the second only breaks the ground,
    /// and the third also hurts the avatar. Crater and damage are cleared before every fall.
    /// </summary>
    [Fact]
    public void Landing_FromDifferentHeights_DamagesGroundThenAvatar()
    {
        place.AddFloor(half: 5);
        ExplosionEvent? crater = null;
        using var walker = new Walker(default, new() { BreakGround = explosion => crater = explosion });
        float damageTaken = 0;
        walker.Interactable.OnDamageTaken += (amount, _, _) => damageTaken += amount;
        (float, RuntimeEventType?, float)[] falls =
            [(3, null, 0), (20, RuntimeEventType.AvatarImpact50, 0), (70, RuntimeEventType.AvatarImpact75, 255)];
        foreach (var (height, type, damage) in falls)
        {
            (crater, damageTaken) = (null, 0);
            walker.Feet = new(0.2f, height, 0.2f);
            walker.Walk(default, 3);
            Assert.Equal(type, crater?.RuntimeEventType);
            Assert.Equal(damage, damageTaken, 20f);
            // The explosion must be at the point of the floor below the feet, not at the center of
            // the body.
            if (crater is not null)
                Assert.Equal(CubeMathFunctions.WorldPosToFineGrainedLocalPos(new(0.2f, 0, 0.2f), Vector3.UnitY), crater.Position);
        }
    }

    /// <summary>Players who were shot, or fired, while a teleporter held them flew away afterwards, often to their death.</summary>
    [Fact]
    public void Impulse_MotorDisabledOrLocked_IsIgnored()
    {
        using var walker = new Walker(new(0, 50, 0));
        walker.Step();
        // Both impulses arrive before the next step and add up: 200 in total gives a speed of 4,
        // or 0.02 per unit.
        for (int i = 0; i < 2; i++)
            walker.Motor.AddImpulse(new(100, 0, 0), suspendImpactDamage: false);
        walker.Step();
        Assert.Equal(4, walker.Motor.Velocity.X, 0.01f);
        walker.Motor.Enabled = false;
        walker.Motor.AddImpulse(new(100, 0, 0), suspendImpactDamage: false);
        walker.Motor.Enabled = true;
        walker.Motor.IsMovementLocked = true;
        walker.Motor.AddImpulse(new(100, 0, 0), suspendImpactDamage: false);
        walker.Motor.IsMovementLocked = false;
        walker.Step();
        // An impulse that was only postponed would show up here as a speed of 6, or 8 if both were
        // kept.
        Assert.Equal(4, walker.Motor.Velocity.X, 0.01f);
    }

    [Fact]
    public void Avatar_GrowsNextToWall_MovesAside()
    {
        place.AddFloor(half: 12);
        // A wall at the shoulder.
        place.AddBlock(new(0.6f, 0, -10), new(1.6f, 8, 10));
        // RoleSize reads this variable through a lambda, so a new value takes effect in the
        // following steps.
        float size = 1;
        using var walker = new Walker(new(0, 0.01f, 0), new() { RoleSize = () => size });
        walker.Walk(default, 0.2f);
        size = 2;
        walker.Walk(default, 0.2f);
        Assert.Equal(0.9f, walker.Motor.GetSizeState.ControllerRadius, 0.001f);
        Assert.False(walker.Motor.Controller.CheckOverLap());
        // With a radius of 0.9 and a wall at 0.6, the center has to move to about -0.3.
        Assert.True(walker.Feet.X < -0.2f);
        size = 1;
        walker.Walk(default, 0.1f);
        Assert.Equal(AvatarMotor.Radius, walker.Motor.GetSizeState.ControllerRadius, 0.001f);
    }

    /// <summary>Players who grew below a low roof were pushed back and forth between roof and floor so fast that they died.</summary>
    [Fact]
    public void Avatar_GrowsBelowLowRoof_StaysUnhurt()
    {
        place.AddFloor(half: 12);
        // Nine separate blocks form a roof at 2.1. This is enough for an avatar of size 1, but not
        // for one of size 2.
        for (int x = -1; x <= 1; x++)
            for (int z = -1; z <= 1; z++)
                place.AddBlock(new(x - 0.5f, 2.1f, z - 0.5f), new(x + 0.5f, 3.1f, z + 0.5f));
        float size = 1, damageTaken = 0;
        using var walker = new Walker(new(0, 0.01f, 0), new() { RoleSize = () => size });
        walker.Interactable.OnDamageTaken += (amount, _, _) => damageTaken += amount;
        walker.Walk(default, 0.2f);
        size = 2;
        walker.Walk(default, 1);
        Assert.Equal(0, damageTaken);
        Assert.Equal(0, walker.Feet.Length(), 0.5f);
    }

    /// <summary>Giants were crushed in every room with a normal height.</summary>
    [Fact]
    public void Avatar_BecomesGiantInRoom_GrowsOutside()
    {
        place.AddFloor(half: 20);
        place.AddBlock(new(-4, 3, -4), new(4, 4, 4));
        float size = 1;
        using var walker = new Walker(new(0, 0.01f, 0), new() { RoleSize = () => size });
        walker.Walk(default, 0.2f);
        float view = 1;
        // Records the scale that the camera is told to use. It must remain 1 as long as the body
        // has no room to grow.
        walker.Motor.GetSizeState.CameraScaleEvent += (_, change) => view = change.Scale;
        size = 2;
        for (int i = 0; i < 150; i++)
        {
            walker.Step();
            Assert.False(walker.Motor.IsStuck());
        }
        // Otherwise, players only see the roof.
        Assert.Equal(1, view);
        // Leaves the roof, which ends at x = 4. Radius and view must then change together.
        walker.Walk(Vector3.UnitX, 1.5f);
        Assert.Equal((2 * AvatarMotor.Radius, 2), (walker.Motor.GetSizeState.ControllerRadius, view));
        Assert.InRange(walker.Feet.X, 5, 14);
        Assert.Equal(0, walker.Feet.Y, 0.1f);
    }

    /// <summary>Giants who walked along a thin wall or a window were suddenly outside.</summary>
    /// <param name="window">The width of a gap in the middle of each wall.</param>
    [Theory, InlineData(0), InlineData(0.5f)]
    public void Avatar_BecomesGiantBetweenThinWalls_StaysInside(float window)
    {
        const float Inner = 3, Outer = 3.25f;
        place.AddFloor(half: 12);
        place.AddBlock(new(-Outer, Inner, -Outer), new(Outer, 4, Outer));
        foreach (int side in (int[])[-1, 1])
        {
            var (from, to) = side < 0 ? (-Outer, -Inner) : (Inner, Outer);
            // Builds every wall from two pieces with the gap between them. A window of 0 makes
            // them meet in the middle.
            foreach (var (left, right) in ((float, float)[])[(-Outer, -window / 2), (window / 2, Outer)])
            {
                place.AddBlock(new(from, 0, left), new(to, Inner, right));
                place.AddBlock(new(left, 0, from), new(right, Inner, to));
            }
        }
        float size = 1;
        using var walker = new Walker(new(0, 0.01f, 0), new() { RoleSize = () => size });
        walker.Walk(default, 0.2f);
        size = 2;
        // Eight directions, all 6 degrees away from an axis or a diagonal, so that the avatar
        // slides along the walls and doesn't just push straight at them.
        for (int degrees = 6; degrees < 360; degrees += 45)
        {
            var (sin, cos) = MathF.SinCos(degrees * MathF.PI / 180);
            walker.Walk(new(sin, 0, cos), 2);
            Assert.InRange(Vectors.MaxComponent(Vector3.Abs(walker.Feet)), 0, Inner);
        }
    }

    /// <summary>
    /// A teleporter holds arriving avatars in place, and the builders' grid puts it exactly on a floor. Rounding decides on which side.
    /// </summary>
    [Fact]
    public void Avatar_PutExactlyOnFloor_IsNotCrushed()
    {
        place.AddBlock(new(-60, 94, 100), new(-40, 95, 120));
        using var walker = new Walker(default) { Feet = new(-50, 95, 104.5f) };
        for (int step = 0; step < 250; step++)
        {
            // Held in place for 110 steps, then free for 140, so both the hold and the release are
            // checked.
            walker.Motor.IsMovementLocked = step < 110;
            walker.Step();
            Assert.False(walker.Motor.IsStuck());
        }
        Assert.Equal(95, walker.Feet.Y, 0.01f);
    }

    /// <summary>Runs and jumps across extreme terrain: cut cubes in heaps and holes, and tilted models.</summary>
    [Fact]
    public void Avatar_RandomTerrain_NeverFallsThroughOrGetsStuck()
    {
        // The seeds are fixed, so every run of the test uses the same ten.
        for (int seed = 0; seed < 10; seed++)
            new RandomWalk(seed).Run(minutes: 2);
    }

    [Fact]
    public void MotorStep_Always_AllocatesNothing()
    {
        place.AddFloor(half: 12);
        place.AddBlock(new(-12, 0, 5), new(12, 3, 6));
        using var walker = new Walker(new(0, 0.01f, 0));
        // A first walk with a jump takes up what is allocated only once, on first use. It ends at
        // the wall, so the measured walk includes sliding along it.
        walker.Walk(Vector3.UnitZ, 2, jump: true);
        long before = GC.GetAllocatedBytesForCurrentThread();
        walker.Walk(new(0.7f, 0, 0.7f), 1);
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
    }

    /// <summary>Adds a slope that starts at z = 1.5 and leads forward.</summary>
    void AddSlope(int quarters, bool leansBack)
    {
        // Corner values count quarters of a cell: 1 for depth, 5 for height and 25 for width.
        // Slopes that don't lean back need 1, 2 or 4 quarters, because only then does a cube end
        // within its own cell.
        var slope = place.Prototype(1);
        for (int x = -3; x <= 3; x++)
        {
            for (int i = 0; i < 12; i++)
            {
                var corners = CubeBase.IdentityByteCorners;
                // With 3 quarters, the cubes begin at 0, 3, 2 and 1 quarters of their cells, and
                // the pattern then repeats.
                int from = i * quarters % 4, to = from + quarters;
                if (leansBack)
                {
                    // Stacked cubes, each a little further back. If one ends within a cell, the next one fills that cell.
                    int depth = i * quarters / 4;
                    (corners[0], corners[1], corners[7], corners[6]) = (
                        (byte)(20 + Math.Min(4, to)), (byte)(120 + Math.Min(4, to)), (byte)from, (byte)(100 + from));
                    slope.AddCube(new(x, i, depth), new(new CubeCell(corners, Cube.CreateMaterialArray(21))));
                    for (int behind = depth + 1; behind < 12; behind++)
                        slope.AddCube(new(x, i, behind), new(new CubeCell(21)));
                }
                else
                {
                    (corners[0], corners[1]) = ((byte)(5 * from), (byte)(100 + 5 * from));
                    (corners[2], corners[3]) = ((byte)(104 + 5 * to), (byte)(4 + 5 * to));
                    slope.AddCube(new(x, i * quarters / 4, i), new(new CubeCell(corners, Cube.CreateMaterialArray(21))));
                }
            }
        }
        // Cubes are centered on their indices. Moving the model up by 0.5 puts its underside on
        // the floor, and 2 forward puts its front at 1.5.
        place.Add(slope).SceneObject.Transform.Position = new(0, 0.5f, 2);
    }

    /// <summary>
    /// Returns the greatest height of the feet in 120 steps, measured from the world's zero and not
    /// from the start of the jump. The key is down in at least the first step, however small the
    /// positive time is. The short rest at the end lets the avatar settle for the next call.
    /// </summary>
    static float Highest(Walker walker, float pressed)
    {
        float highest = 0;
        for (int i = 0; i < 120; i++)
        {
            walker.Jump = i * Time.FixedDelta < pressed;
            walker.Step();
            highest = MathF.Max(highest, walker.Feet.Y);
        }
        walker.Walk(default, 0.5f);
        return highest;
    }
}
