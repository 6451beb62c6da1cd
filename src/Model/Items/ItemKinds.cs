/*
 * Keeps the shared table of item kinds: settings and texts for pickups, plus the items that
 * players have without picking them up. The two hand-written lists are joined into one, from which
 * static initializers build two arrays, one indexed by item number and one by hit number. Of and
 * FindWeapon read these arrays, and the two Weapon.Of methods go through them, so a lookup never
 * searches the lists. A new kind needs an enum number and an entry in one of the two lists; the
 * arrays then include it by themselves.
 */
using static Pavuro.Model.AvatarItemType;
using Cause = Pavuro.Model.PlayerKilledByType;
using Doc = Pavuro.Model.QBWorldObjectDocumentationType;
using Hits = Pavuro.Model.InteractionPackageType;
using Modifier = Pavuro.Model.AvatarModifierPackageType;

namespace Pavuro.Model;

/// <summary>
/// The kinds of items that players can have, as numbered in stored worlds. Each has an entry in <see cref="ItemKinds"/>. Missing numbers
/// are reserved; new kinds use the next number at the end.
/// </summary>
public enum AvatarItemType
{
    /// <summary>
    /// Zero is also the enum's default value, so an item field that was never set reads as this
    /// kind.
    /// </summary>
    LaserPointer = 0,
    /// <summary>
    /// Players see this kind as "Machine Gun". Enum names and shown names differ for several kinds,
    /// so look up the entry by number, not by its title.
    /// </summary>
    CenterGun = 1,
    ImpulseGun = 2,
    Health = 3,
    Bazooka = 4,
    Hand = 5,
    RailGun = 6,
    Mutant = 7,
    Sword = 8,
    Shotgun = 9,
    /// <summary>
    /// Its entry sets no damage, only the modifier FlamerBurn. Because HasFuel is set, its magazine
    /// of 100 means seconds of fuel: at an interval of 0.2 that is 500 intervals, not 100 shots.
    /// </summary>
    Flamethrower = 10,
    CubeGun = 11,
    SixShooter = 12,
    DoubleSixShooter = 13,
    NinjaRun = 14,
    /// <summary>
    /// The numbers jump here from 14 to 45. The gaps 15 to 44, 47 to 59 and 66 to 69 still get
    /// slots in byType, filled with default kinds.
    /// </summary>
    ThrowingStar = 45,
    MultiThrowingStar = 46,
    MouseGun = 60,
    CollectTheItemCollectable = 61,
    GrowthGun = 62,
    MousePack = 63,
    GrowthPack = 64,
    /// <summary>
    /// A weapon that isn't a pickup: its entry is in builtIn, so it takes part in hit lookups but
    /// is missing from Found.
    /// </summary>
    SlapGun = 65,
    /// <summary>
    /// The highest number, which sets the length of byType: 71 slots, for 0 to 70. A new kind with
    /// number 71 makes the array one slot longer without further changes.
    /// </summary>
    HealRay = 70,
}

/// <summary>All kinds of items, with the data that server and client share.</summary>
public static class ItemKinds
{
    // Older kinds start with the numbers that stored worlds and players use. Newer kinds don't need them (see OwnNumbers).
    static readonly ItemKind[] pickups =
    [
        new(Health)
        {
            // The effect has no modifier of its own, unlike that of the pills: it heals and ends a
            // running poison. As a plain ItemKind and not a Weapon, this entry has no hit kind,
            // and Weapon.Of returns null for it.
            Documentation = Doc.HealthPack, Effect = new() { Heals = true, Ends = [Modifier.Poison] },
            Description = new("Health Pack", "The health pack fully heals a player.",
                "Place this after difficult parts of your game to refill players' health."),
        },
        new Weapon(SixShooter)
        {
            Documentation = Doc.SixShooter, Hit = Hits.SixShooterHit, Cause = Cause.SixShooter,
            Damage = 12.5f, Magazine = 24, Interval = 0.4f, Range = 50, Impulse = 300,
            Description = new("Revolver", "A plain gun for single shots.", "Good aim beats a full magazine."),
        },
        new Weapon(CenterGun)
        {
            Documentation = Doc.Centergun, Hit = Hits.CenterGun, Cause = Cause.CenterGun,
            Damage = 11.5f, Magazine = 80, Interval = 0.12f, Range = 100, Impulse = 200,
            Description = new("Machine Gun", "Fires fast as long as the button is held.",
                "Reliable at every distance. A good first weapon for any battle."),
        },
        new Weapon(Sword)
        {
            Documentation = Doc.Sword, Hit = Hits.SwordHit, Cause = Cause.Sword,
            Damage = 15, Interval = 0.55f, Range = 8, Impulse = 500, MaxHits = 10,
            Modifier = Modifier.NoFriction, Breaks = RuntimeEventType.SwordTerrainDestroy,
            Obituary = "<color=#{2}>{3}</color> eliminated <color=#{0}>{1}</color> with a sword.",
            Description = new("Sword", "Hits anybody right in front of you.", "Turns small rooms into great duels."),
        },
        new(CubeGun)
        {
            Documentation = Doc.CubeGun, LiesAs = WorldObjectType.PickupCubeGun, Variants = 2, Magazine = 10,
            Description = new("Cube Gun", "Lets players put cubes on the terrain, and take them away again.",
                "Choose the material in its settings. What players build lasts for a round."),
        },
        new Weapon(Shotgun)
        {
            Documentation = Doc.Shotgun, Hit = Hits.ShotgunHit, Cause = Cause.Shotgun,
            Damage = 13, Magazine = 24, Interval = 0.9f, Range = 50, Impulse = 700, MaxHits = 5, Price = 30,
            Obituary = "<color=#{2}>{3}</color> eliminated <color=#{0}>{1}</color> with a shotgun.",
            Description = new("Shotgun", "Many pellets at once: deadly up close, harmless from afar.", "Put it where paths are narrow."),
        },
        new Weapon(DoubleSixShooter)
        {
            Documentation = Doc.DoubleSixShooter, Hit = Hits.DoubleSixShooterHit, Cause = Cause.DoubleSixShooter,
            Damage = 12.5f, Magazine = 36, Interval = 0.22f, Range = 50, Impulse = 300, Price = 40,
            Description = new("Dual Revolvers", "One for each hand: fires almost twice as fast.", "The fastest way to end an argument."),
        },
        new Weapon(ThrowingStar)
        {
            Documentation = Doc.ThrowingStar, Hit = Hits.ThrowingStarHit, Cause = Cause.ThrowingStar,
            Damage = 15, Magazine = 30, Interval = 0.5f, Range = 100, Staggers = true, Price = 30,
            Description = new("Shuriken", "A star to throw: silent, straight and quick.",
                "For games in which nobody should hear where you are."),
        },
        new Weapon(MultiThrowingStar)
        {
            Documentation = Doc.MultiThrowingStar, Hit = Hits.MultiThrowingStarHit, Cause = Cause.MultiThrowingStar,
            Damage = 12, Magazine = 150, Interval = 0.1f, Range = 100, Staggers = true, Price = 50,
            Description = new("Multi Shuriken", "Throws five stars in a row.", "Hard to dodge in a corridor."),
        },
        new Weapon(Bazooka)
        {
            Documentation = Doc.Bazooka, Hit = Hits.ProximityDamageAndImpulse, Cause = Cause.BazookaGun,
            Damage = 75, DamageVaries = true, Magazine = 10, Interval = 1.2f, Range = 210, Impulse = 1500, MaxHits = 20,
            HitsBehindWalls = true, Breaks = RuntimeEventType.Bazooka, Price = 60,
            Obituary = "<color=#{2}>{3}</color> eliminated <color=#{0}>{1}</color> with a bazooka.",
            Description = new("Bazooka", "Fires rockets that hurt everybody near the explosion.", "Rockets also break destructible cubes."),
        },
        new Weapon(RailGun)
        {
            Documentation = Doc.Railgun, Hit = Hits.RailGunHit, Cause = Cause.RailGun,
            Damage = 100, Magazine = 15, Interval = 1.5f, Range = 300, Price = 60,
            Obituary = "<color=#{2}>{3}</color> sniped <color=#{0}>{1}</color> with a railgun.",
            Description = new("Rail Gun", "A single shot that hits far and hard, and takes its time to load.",
                "Made for towers with a wide view."),
        },
        new Weapon(Flamethrower)
        {
            Documentation = Doc.Flamethrower, Hit = Hits.FlamethrowerHit, Cause = Cause.FlameThrower,
            Modifier = Modifier.FlamerBurn, Magazine = 100, HasFuel = true, Interval = 0.2f, Range = 14, MaxHits = 10, Price = 60,
            Obituary = "<color=#{2}>{3}</color> incinerated <color=#{0}>{1}</color> with a flamethrower.",
            Description = new("Flamethrower", "Sets everybody close by on fire.", "It doesn't reach far: build corners to hide behind."),
        },
        new Weapon(ImpulseGun)
        {
            Documentation = Doc.ImpulseGun, Hit = Hits.ImpulseGunHit,
            Modifier = Modifier.NoFriction, Interval = 0.2f, Range = 50, Impulse = 2800, MaxHits = 10,
            Breaks = RuntimeEventType.ImpulseGunImpact, Price = 40,
            Description = new("Impulse Gun", "Pushes away whatever it hits.", "Place it near a cliff or on a narrow bridge!"),
        },
        new Weapon(HealRay)
        {
            Documentation = Doc.HealRay, Hit = Hits.HealRayHit,
            Modifier = Modifier.RayHeal, Magazine = 100, HasFuel = true, Interval = 0.05f, Range = 25, HitsOwnTeam = true, Price = 40,
            Description = new("Heal Ray", "Heals whoever it is pointed at, friend or foe.", "Every team needs a doctor."),
        },
        new Weapon(MouseGun)
        {
            Documentation = Doc.MouseGun, Hit = Hits.MouseGunHit,
            Modifier = Modifier.Shrunken, Magazine = 5, Interval = 1, Range = 300, Price = 50,
            Description = new("Mouse Gun", "Shrinks everybody it hits.", "Small players are hard to hit, and easy to catch."),
        },
        new Weapon(GrowthGun)
        {
            Documentation = Doc.GrowthGun, Hit = Hits.GrowthGunHit,
            Modifier = Modifier.Enlarged, Magazine = 5, Interval = 1, Range = 300, Price = 50,
            Description = new("Growth Gun", "Makes everybody it hits grow.",
                "Giants are easy to hit, and fight with their bare hands."),
        },
        new(MousePack)
        {
            Documentation = Doc.MousePill, Effect = new(Modifier.Shrunken), Price = 30,
            Description = new("Mouse Pill", "Makes a player tiny for a while.",
                "Build mouse holes that only the small can pass."),
        },
        new(GrowthPack)
        {
            Documentation = Doc.GrowthPill, Effect = new(Modifier.Enlarged), Price = 30,
            Description = new("Growth Pill", "Transforms a player into a giant!",
                "Become a giant Pavurian, capable of slapping other players."),
        },
        new(NinjaRun)
        {
            Documentation = Doc.NinjaRun, Effect = new(Modifier.NinjaRun) { Ends = [Modifier.Mutant, Modifier.NinjaRun] }, Price = 40,
            Description = new("Lightning Speed", "Lets a player run like lightning for a while.", "Place it before long jumps and races."),
        },
        new Weapon(Mutant)
        {
            // Players who drink it hit others with their body.
            Documentation = Doc.Mutant, Effect = new(Modifier.Mutant) { Ends = [Modifier.NinjaRun] }, Price = 80,
            Hit = Hits.MutantHit, Cause = Cause.Mutant, Damage = 110, Interval = 0.01f, Range = 3,
            Obituary = "<color=#{2}>{3}</color> eliminated <color=#{0}>{1}</color> using mutant.",
            Description = new("Mutanto", "Turns a player into a strong mutant for a while.", "One against all: hide it well."),
        },
    ];

    /// <summary>
    /// Kinds that are left out of Found, and so out of the builders' inventory and shop, but that
    /// lookups must still know. Moving an entry from here to pickups would offer it to builders.
    /// </summary>
    static readonly ItemKind[] builtIn =
    [
        new(Hand) { ComesByItself = true },
        new(LaserPointer) { ComesByItself = true },
        new(CollectTheItemCollectable) { ComesByItself = true },

        // The hands of giants.
        new Weapon(SlapGun) { ComesByItself = true, Hit = Hits.SlapGunHit, Cause = Cause.SlapGun, Damage = 25, Interval = 0.7f, Range = 50,
            Impulse = 500, MaxHits = 10 },
    ];

    /// <summary>
    /// Static fields are initialized in the order of the text, so this line must stay below both
    /// lists and above the two arrays that read it. Placed higher, it would spread a list that is
    /// still null, and the first use of the class would fail.
    /// </summary>
    static readonly ItemKind[] all = [.. pickups, .. builtIn];

    /// <summary>
    /// Indexed by item number, with a slot for each number from 0 to the highest in the enum, so
    /// that Of needs no search and finds no null. For example, slot 12 holds the entry of
    /// SixShooter, while slot 15 has no entry and gets a new kind with default values. If two
    /// entries had the same type, the first one in the list would win silently.
    /// </summary>
    static readonly ItemKind[] byType = [.. Enumerable.Range(0, (int)Enum.GetValues<AvatarItemType>().Max() + 1)
        .Select(type => Array.Find(all, kind => kind.Type == (AvatarItemType)type) ?? new((AvatarItemType)type))];

    /// <summary>
    /// Indexed by hit number, with one slot for each of the 256 values of a byte, and null where no
    /// weapon has that hit. SingleOrDefault throws if two weapons share a hit kind, which makes the
    /// whole class unusable from its first use, so each weapon needs its own. Weapons that don't
    /// set Hit get OwnNumbers plus their item number, and these sums must not collide with the hits
    /// set by hand either.
    /// </summary>
    static readonly Weapon?[] byHit =
        [.. Enumerable.Range(0, byte.MaxValue + 1).Select(hit => all.OfType<Weapon>().SingleOrDefault(weapon => weapon.Hit == (Hits)hit))];

    /// <summary>
    /// Pickups come first, in the order of Found, followed by the built-in kinds.
    /// </summary>
    public static IReadOnlyList<ItemKind> All => all;

    /// <summary>Items that players can pick up in worlds, in the order of builders' inventory and shop.</summary>
    public static IReadOnlyList<ItemKind> Found => pickups;

    /// <summary>
    /// Filters the list again at each enumeration. It includes weapons that aren't held as guns,
    /// such as Mutant, and the built-in SlapGun.
    /// </summary>
    public static IEnumerable<Weapon> Weapons => all.OfType<Weapon>();

    /// <summary>Unknown numbers return a kind with default values.</summary>
    public static ItemKind Of(AvatarItemType type) => (uint)type < (uint)byType.Length ? byType[(int)type] : new(type);

    /// <summary>
    /// A byte can't exceed the 256 slots, so no range check is needed. Hits that belong to no
    /// weapon give null, which callers must handle.
    /// </summary>
    internal static Weapon? FindWeapon(Hits hit) => byHit[(byte)hit];
}
