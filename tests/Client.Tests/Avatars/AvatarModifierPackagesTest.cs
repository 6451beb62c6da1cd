/*
 * Checks how the active modifiers of an avatar combine their values, raise events and expire. The
 * test framework creates a new instance of the class for each test, so each one begins with an
 * empty set of packages. Effects are read by passing in a starting value, and time goes by only
 * through Pass or a direct call of Update.
 */
using Pavuro.Client.Avatars;
using Pavuro.Engine;
using static Pavuro.Model.AvatarModifierEffect;
using static Pavuro.Model.AvatarModifierPackageType;

namespace Pavuro.Client.Tests.Avatars;

public class AvatarModifierPackagesTest
{
    readonly AvatarModifierPackages packages = new();

    [Fact]
    public void ModifierEffects_SeveralPackages_CombineInOrder()
    {
        packages.AddModifier(Mutant, -1, null);
        packages.AddModifier(NinjaRun, -1, null);
        // The factors multiply the value passed in: 10 * 1.25 = 12.5, then 12.5 * 3 = 37.5.
        Assert.Equal(10 * 1.25f * 3, packages.HandleModifierEffect(Speed, 10), 0.001f);
        packages.AddModifier(Fire, -1, null);
        packages.AddModifier(RayHeal, 3, null);
        packages.AddModifier(RayHeal, 3, null);
        // The flames end with the next frame.
        packages.Update();
        // The starting value is 0, so the -40 comes from the modifiers alone.
        Assert.Equal(-40, packages.HandleModifierEffect(EnvironmentDamagePrSec, 0));
        packages.AddModifier(Sticky, -1, null);
        packages.AddModifier(NoFriction, -1, null);
        // Sticky is still active, but the result must be exactly 0.
        Assert.Equal(0, packages.HandleModifierEffect(Friction, 0.4f));
    }

    [Fact]
    public void ShrinkAndEnlarge_Combined_CancelOutButEmptyHands()
    {
        int unequipped = 0, thrownOut = 0;
        packages.OnUnequipItemEvent += (_, _) => unequipped++;
        packages.OnDisableVehiclesEvent += (_, _) => thrownOut++;
        packages.AddModifier(Shrunken, 4, null);
        packages.AddModifier(Enlarged, 5, null);
        packages.Update();
        Assert.Equal((2, 2, 1), (unequipped, thrownOut, packages.HandleModifierEffect(Scale, 1)));
    }

    [Fact]
    public void FlamerBurn_SeveralActors_ExpireSeparately()
    {
        var gone = new List<int>();
        packages.OnModifierExpired += package => gone.Add(package.Id);
        packages.AddModifier(FlamerBurn, 3, null);
        Pass(0.3f);
        packages.AddModifier(FlamerBurn, 5, null);
        // The burns stay apart, keyed by actor, and are not summed to 50.
        Assert.Equal([(3, 25f), (5, 25f)], packages.ComputeModifierEffectGroupedById(FlamerDamagePrSec,
            0).Select(burn => (burn.Key, burn.Value)));
        Pass(0.3f);
        packages.AddModifier(SpawnProtection, -1, null);
        // The first burn is now about 0.6 seconds old and the second 0.3, so only the first has
        // run out.
        Assert.Equal([3], gone);
        packages.ClearNonPersistantModifiers();
        Assert.Equal([3, 5], gone);
        Assert.True(packages.HasModifierEffect(Invulnerable));
    }

    void Pass(float seconds)
    {
        for (float passed = 0; passed < seconds; passed += 0.02f)
            Loop.Frame(0.02f);
        packages.Update();
    }
}
