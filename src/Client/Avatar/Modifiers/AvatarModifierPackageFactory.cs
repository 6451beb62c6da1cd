/*
 * Keeps one prototype for each type in a table and makes packages from it on request. GetPackage
 * looks the prototype up, and its Make adds the type, the causing actor and whatever the caller
 * wants on top. AssembleInvulnerabilityPackage goes round the table, since its caller chooses the
 * seconds. Apart from that, GetKey and ReadKey turn types into shared strings and back by their
 * position in one array.
 */
using static Pavuro.Client.Avatar.AvatarModifierEffect;
using static Pavuro.Client.Avatar.AvatarModifierType;
using static Pavuro.Model.AvatarModifierPackageType;
using static Pavuro.Model.BodyEffects;

namespace Pavuro.Client.Avatar;

/// <summary>What each kind of package does, and for how many seconds.</summary>
public static class AvatarModifierPackageFactory
{
    /// <summary>
    /// The first argument is the duration in seconds, null where only End stops it. A type without
    /// an entry here makes GetPackage, GetModifiers and GetPackageToActWith throw. Shrunken and
    /// Enlarged name each other with CancelOut, so that it doesn't matter which comes first: change
    /// both together.
    /// </summary>
    static readonly Dictionary<AvatarModifierPackageType, Prototype> protoPackages = new()
    {
        [Fire] = new(1, [new(Addition, EnvironmentDamagePrSec, Const(10))]),
        [Mutant] = new(DurationOf(Mutant),
            [new(Multiply, JumpPower, Const(1.5f)), new(Multiply, Speed, Const(SpeedOf(Mutant))), new(Override, DisablePickups, Const(1)),
            new(Override, DisableVehicles, Const(1)), new(Override, PoisonImmune, Const(1)), new(Override, Invulnerable, Const(1))]),
        [Sticky] = new(0.4f, [new(Multiply, JumpPower, Const(0.01f)), new(Multiply, Speed, Const(0.03f)),
            new(Override, Friction, Const(1))]),
        [Poison] = new(null, [new(Addition, PoisonDamagePrSec, Const(25))]),
        [AvatarModifierPackageType.WallJump] = new(0.2f, [new(Override, AvatarModifierEffect.WallJump, Const(1))]),
        [InstantDeath] = new(null, [new(Addition, EnvironmentDamagePrSec, Const(150))]),
        [NoFriction] = new(0.2f, [new(Override, Friction, Const(0))]),
        [FlamerBurn] = new(0.5f, [new(Addition, FlamerDamagePrSec, Const(HarmOf(FlamerBurn)))]),
        [Underwater] = new(10, [new(Multiply, Density, Const(0.5f)), new(Multiply, VelocityDamping, Const(0.95f))]),
        [Frozen] = new(4.2f, [new(Override, Friction, Const(0)), new(Multiply, JumpPower, Const(0.1f)), new(Multiply, Speed, Const(0.4f))]),
        [NinjaRun] = new(DurationOf(NinjaRun), [new(Multiply, Speed, Const(SpeedOf(NinjaRun))), new(Multiply, ThrustFactor, Const(20))]),
        [Shrunken] = new(DurationOf(Shrunken),
            [new(Multiply, Speed, Const(SpeedOf(Shrunken))), new(Override, Scale, Const(0.25f)), new(Multiply, JumpPower, Const(0.6f)),
            new(Multiply, DamageMultiplier, Const(4)), new(Override, DisableWeapons, Const(1)), new(Override, DisableVehicles, Const(1)),
            new(Override, Weight, Const(0.25f))]) { Actions = [(Shrunken, ModifierActions.Renew), (Enlarged, ModifierActions.CancelOut)] },
        [WindFriction] = new(null, [new(Override, VelocityDamping, Const(0.96f))]),
        [DisableVehiclePickup] = new(null, [new(Override, DisablePickups, Const(1))]),
        [Enlarged] = new(DurationOf(Enlarged),
            [new(Multiply, Speed, Const(SpeedOf(Enlarged))), new(Override, Scale, Const(2)), new(Multiply, JumpPower, Const(2)),
            new(Multiply, DamageMultiplier, Const(LargeBodysHarm)), new(Override, DisableWeapons, Const(1)),
            new(Override, DisableVehicles, Const(1)),
            new(Override, Weight, Const(2))]) { Actions = [(Shrunken, ModifierActions.CancelOut), (Enlarged, ModifierActions.Renew)] },
        [Shielded] = new(null, [new(Override, DamageMultiplier, Const(0.5f))]) { IsPersistent = true },
        [SpawnProtection] = Invulnerability(4),
        [RayHeal] = new(0.2f, [new(Addition, EnvironmentDamagePrSec, Const(-20)), new(Addition, OverHeal, Const(20))])
        {
            // Order counts for GetPackageToActWith, which stops at the first fit: asked for
            // RayHeal and Replace it gives Poison, not Fire. FindAction goes by type and finds
            // either.
            Actions = [(Poison, ModifierActions.Replace), (Fire, ModifierActions.Replace)],
            Policy = AvatarModifierPackageAdditionPolicy.Add,
        },
        [TimeAttackFlagDebriefSlow] = new(7, [new(Multiply, Speed, Const(0.3f))]),
    };

    /// <summary>Under which the types are shared among players.</summary>
    static readonly string[] keys = [.. Enum.GetValues<AvatarModifierPackageType>()[..(int)SIZE].Select(KeyOf)];

    /// <summary>
    /// The number is fixed when the function is made. What SpeedOf, DurationOf and HarmOf give is
    /// therefore asked once, when the table is built, and not again for each package.
    /// </summary>
    public static Func<float> Const(float value) => () => value;

    /// <summary>
    /// The type's number is the index, so the enum's values must run from 0 without a gap up to
    /// SIZE. SIZE itself is already out of range and throws.
    /// </summary>
    public static string GetKey(AvatarModifierPackageType type) => keys[(int)type];

    /// <summary>None for what no type is called.</summary>
    public static AvatarModifierPackageType ReadKey(string key) => (AvatarModifierPackageType)Math.Max(0, Array.IndexOf(keys, key));

    /// <summary>A package that begins now.</summary>
    /// <param name="additional">What it does beyond the ordinary.</param>
    public static AvatarModifierPackage GetPackage(AvatarModifierPackageType type, int id = -1,
        AvatarModifierPackage.AvatarModifier[]? additional = null) =>
        protoPackages[type].Make(type, id, additional);

    /// <summary>During it nothing hurts.</summary>
    /// <param name="time">In seconds.</param>
    public static AvatarModifierPackage AssembleInvulnerabilityPackage(AvatarModifierPackageType type, float time, int id = -1) =>
        Invulnerability(time).Make(type, id);

    /// <summary>What packages of a type change.</summary>
    public static IReadOnlyList<AvatarModifierPackage.AvatarModifier> GetModifiers(AvatarModifierPackageType type) =>
        protoPackages[type].Modifiers;

    /// <summary>The type to which packages of another one do something of that kind when they come; none for nothing.</summary>
    public static AvatarModifierPackageType GetPackageToActWith(AvatarModifierPackageType type, ModifierActions action) =>
        Array.Find(protoPackages[type].Actions, entry => entry.Action == action).Type;

    /// <summary>
    /// Runs while the table is still being filled, so it must not read protoPackages, which is null
    /// until then. The action names SpawnProtection whatever type Make is given later: a package of
    /// another type renews on SpawnProtection, and has no entry for its own type.
    /// </summary>
    static Prototype Invulnerability(float time) =>
        new(time, [new(Override, Invulnerable, Const(1))]) { Actions = [(SpawnProtection, ModifierActions.Renew)], IsPersistent = true };

    /// <param name="Duration">None for those that something must end.</param>
    sealed record Prototype(float? Duration, AvatarModifierPackage.AvatarModifier[] Modifiers)
    {
        /// <summary>
        /// Empty means that FindAction gives null for whatever type it is asked about.
        /// </summary>
        public (AvatarModifierPackageType Type, ModifierActions Action)[] Actions { get; init; } = [];

        public bool IsPersistent { get; init; }

        /// <summary>
        /// RayHeal is the one entry in the table that sets another policy.
        /// </summary>
        public AvatarModifierPackageAdditionPolicy Policy { get; init; } = AvatarModifierPackageAdditionPolicy.Renew;

        /// <summary>
        /// Each call makes a new package, whose time runs from here; an infinite duration is never
        /// reached, so such a package expires through End alone. Without additional changes it
        /// shares the prototype's array, and writing to that would alter the table and other
        /// packages of the type. Union drops only equal entries, and two calls of Const give
        /// unequal functions: Fire with another Const(10) for the same effect holds both, so an
        /// addition stands beside the ordinary change and doesn't replace it.
        /// </summary>
        public AvatarModifierPackage Make(AvatarModifierPackageType type, int id,
            AvatarModifierPackage.AvatarModifier[]? additional = null) => new()
        {
            AvatarModifierPackageType = type, Duration = Duration ?? float.PositiveInfinity, Id = id,
            AvatarModifiers = additional is null ? Modifiers : [.. Modifiers.Union(additional)],
            ActionsToTakeVsTypes = Actions, IsPersistent = IsPersistent, AdditionPolicy = Policy,
        };
    }
}
