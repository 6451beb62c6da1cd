/*
 * Holds the fixed table of cube materials and answers questions about price, movement and what a
 * client may build with. A material has no id field: its index in the table is its id, which
 * cubes, clients and stored purchases all use. PriceOf and LaunchOf index the table directly, so
 * an id outside 0 to Count - 1 throws; callers with an id from a client check it against Count
 * first. Describe turns the table into records for one player. It looks up purchases by the id
 * written as text, so material 43 counts as unlocked if the set contains "43", and free ones need
 * no entry.
 */
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>The materials of cubes, in the order of their ids.</summary>
public static class Materials
{
    /// <summary>
    /// The description of each material below that passes none of its own, through the default
    /// value in the Material record.
    /// </summary>
    const string Plain = "This standard material can be used to create games, cube models and avatars.";

    /// <summary>The sound of steps on a material.</summary>
    const int Soft = 1, Hard = 2, Wet = 3, Metal = 4, Springy = 5, Wood = 6;

    /// <summary>The effect on players who touch a material.</summary>
    const int Fire = 1, Poison = 4, WallJump = 5;

    /// <summary>
    /// Stands in for materials whose Physics is null, in the order given at the Material record:
    /// friction 0.43, bounciness 0, softness 1, static friction 20, toughness 0. Describe puts this
    /// one array into the records of all such materials, so its elements must not be written to.
    /// </summary>
    static readonly float[] ordinary = [0.43f, 0, 1, 20, 0];

    /// <summary>
    /// New materials belong at the end. One inserted or removed further up shifts the ids after it,
    /// so cubes would change their material and purchases would unlock a different one. Counting
    /// from 0, Bright Red is 0, Ice is 25 and Cracked Ice is 59. Physics needs all five numbers
    /// where it is given, because they are read by position; null means ordinary physics, as for
    /// Lava, which differs only in sound, modifier and description.
    /// </summary>
    static readonly Material[] all =
    [
        new("Bright Red"), new("Red"), new("Dark Red"), new("Sand", Soft), new("Light Purple Fabric", Soft),
        new("Bright Blue"), new("Blue"), new("Dark Blue"), new("Caramel", Soft), new("Purple Fabric", Soft),
        new("Bright Green", Soft), new("Green", Soft), new("Dark Green", Soft), new("Ceramic"), new("Dark Purple Fabric", Soft),
        new("Yellow"), new("Bright Orange"), new("Orange"), new("Butter"), new("Sandstone"),
        new("Light Concrete"), new("Concrete"), new("Dark Concrete"), new("Black Concrete"), new("Khaki", Soft),
        new("Ice", Hard, 0, [0.1f, 0, 1, 0, 0],
            "The ice material is slippery and super fun. Players can use it for ice slides, parkour and crazy roller coasters."),
        new("Lava", Wet, Fire, null, "The lava material is very hot and will set any player on fire that touches it. " +
            "This Material can be used for traps, parkour and deadly obstacles. It also glows in the dark."),
        new("Bouncy", Springy, 0, [0.43f, 1, 0, 20, 0],
            "Jumping on the bouncy material will launch the player up in the sky. This is great for creating crazy platform games!"),
        new("Poison", Wet, Poison, null, "When a player has touched this material he is poisoned! He will die unless he picks up " +
            "a health pack immediately! This material glows in the dark making it deadly and beautiful."),
        new("Parkour", Metal, WallJump, null, "This material allows players to wall jump. Create games with this material " +
            "if you want the players to do skillbased parkour moves."),
        new("Bricks", Hard, 0, [0.5f, 0, 1, 20, 0],
            "The brick material is slightly rough which makes players slide less when walking on it."),
        new("Bright Wood", Wood), new("Cobblestone"), new("Cement"), new("Camouflage", Soft), new("Green Pavement"),
        new("Ancient Cobblestone"), new("Red Bricks"), new("Yellow Bricks"), new("Zigzag"), new("Metal Pattern", Metal),
        new("Metal", Metal),
        new("Mushroom", Springy, 0, [0.35f, 0.4f, 0.5f, 15, 0],
            "This material is slightly slippery AND a little bouncy. This can be used to create challenging obstacles."),
        new("Black Ice", Hard, 0, [0.1f, 0, 1, 0, 0],
            "The Black Ice material is slippery and super fun. Players can use it for ice slides, parkour and crazy roller coasters.", 50),
        new("Pink Fabric", Soft), new("Red Grid"), new("Green Grid"), new("Circuit"), new("Grey Bricks"), new("Spotty"),
        new("Metal Scraps", Metal),
        new("Slime", Wet, 0, [0.25f, 0.3f, 0.5f, 5, 0],
            "Yuck. Slime! This material has a slippery surface and isn't easy to run on."),
        new("Wrapping Paper", Soft), new("Dark Wood", Wood),
        new("Super Bouncy", Springy, 0, [0.43f, 2, 0, 20, 0], "This material is even more bouncy than the normal bouncy material! " +
            "Be careful when you jump on this because you might not come back down!", 100),
        new("Cloud", Soft, 0, [0.43f, 0.6f, 0, 20, 0],
            "This material has a bouncy surface. It also glows in the dark! This can be used for really cool sky effects.", 100),
        new("Soft Destructible", Hard, 0, [0.43f, 0, 1, 20, 25], "This material can easily be destroyed by weapons, explosives " +
            "and when it's hit by players or vehicles. You can hide treasures for the players with this."),
        new("Medium Destructible", Hard, 0, [0.43f, 0, 1, 20, 50], "This material can be destroyed by weapons, explosives " +
            "and when it's hit by players or vehicles. Build a castle with this... And DESTROY it!"),
        new("Hard Destructible", Hard, 0, [0.43f, 0, 1, 20, 75], "This material can be destroyed by weapons, explosives and when " +
            "it's hit by players or vehicles. To destroy this takes real work. Use it to create robust yet destructible walls."),
        new("Cracked Ice", Hard, 0, [0.1f, 0, 1, 0, 25],
            "Both destructible and very slippery this material is great for building ice castles!", 50),
    ];

    /// <summary>
    /// One more than the highest id: with 60 materials, 59 is valid and 60 is not.
    /// </summary>
    public static int Count => all.Length;

    /// <param name="Physics">Friction, bounciness, softness, static friction, toughness.</param>
    sealed record Material(string Name, int Sound = Hard, int Modifier = 0, float[]? Physics = null, string Description = Plain,
        int Price = 0);

    /// <summary>The price for building with a material, in gold. Most are free.</summary>
    public static int PriceOf(int material) => all[material].Price;

    /// <summary>The properties of a material that can make players faster than they run.</summary>
    public static (float Bounciness, bool IsSlippery, bool HasWallJumps) LaunchOf(int material)
    {
        // Without this fallback the indexing below would fail for the many materials that have no
        // physics of their own.
        var physics = all[material].Physics ?? ordinary;
        // Index 1 is bounciness and index 0 is friction. The limit of 0.3 lies between Slime with
        // 0.25, which counts as slippery, and Mushroom with 0.35, which doesn't. Ordinary
        // materials give (0, false), and only Parkour has the modifier for wall jumps.
        return (physics[1], physics[0] < 0.3f, all[material].Modifier == WallJump);
    }

    /// <summary>
    /// The list that clients receive, with what the player has unlocked. Their ids for materials are the positions in it.
    /// </summary>
    public static MaterialRecord[] Describe(IReadOnlySet<string>? unlocked = null) =>
    [
        .. all.Select((material, number) => new MaterialRecord(material.Name, material.Description, "", material.Sound, material.Modifier,
            material.Price, material.Price == 0 || unlocked?.Contains(number.ToString()) == true, material.Physics ?? ordinary)),
    ];
}
