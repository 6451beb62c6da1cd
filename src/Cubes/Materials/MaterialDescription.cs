/*
 * Holds a fixed table of material texts in which the position in the list is the material id:
 * Bright Red is 0, Concrete is 21. Entries keep their English texts and pass them to TM._ only
 * when Name or Description is read, so the table is built once and doesn't depend on the language.
 * QBMaterialRepository takes the texts of entry 24, Khaki, for the material it returns for unknown
 * ids, so its constructor fails if the list has fewer than 25 entries. An entry inserted in the
 * middle shifts the ids of all that follow.
 */
namespace Pavuro.Cubes;

/// <summary>Name and description of a material for shop and tooltips, in the player's language.</summary>
public sealed class MaterialDescription(string name, string description,
    params MaterialDescription.MaterialSpecialProperty[] specialProperties)
{
    /// <summary>
    /// Tags are set by hand for each entry. They are derived neither from the description nor from
    /// PhysicalProperties, so a change there doesn't reach them. There is no value for "none": an
    /// entry without tags has an empty list, while the enum's default value is Burning.
    /// </summary>
    public enum MaterialSpecialProperty
    {
        Burning,
        Poisonous,
        /// <summary>
        /// Can stand beside other tags: Slime has it together with Bouncy, Cracked Ice together
        /// with Destructable.
        /// </summary>
        Slippery,
        Bouncy,
        /// <summary>
        /// Only describes. Whether a material counts as destructible is decided by
        /// QBMaterial.IsDestructible, from a toughness other than 0.
        /// </summary>
        Destructable,
    }

    /// <summary>
    /// Shared by the entries that have no text of their own. The sentence itself is the argument of
    /// TM._, so changing a single letter makes all of them ask for a different text.
    /// </summary>
    const string Plain = "This standard material can be used to create games, cube models and avatars.";

    /// <summary>
    /// Looked up at each read, so a caller that stores the result keeps the text of that moment.
    /// The constructor of QBMaterialRepository does so for its fallback material.
    /// </summary>
    public string Name => TM._(name);

    public string Description => TM._(description);

    /// <summary>
    /// In the order of the constructor's arguments: Cracked Ice gives Destructable, then Slippery.
    /// Without such arguments, as for Bright Red, the params array is empty and not null.
    /// </summary>
    public IReadOnlyList<MaterialSpecialProperty> SpecialProperties => specialProperties;

    /// <summary>By material id.</summary>
    public static IReadOnlyList<MaterialDescription> MaterialDescriptions { get; } =
    [
        new("Bright Red", Plain),
        new("Red", Plain),
        new("Dark Red", Plain),
        new("Sand", Plain),
        new("Light Purple Fabric", Plain),
        new("Bright Blue", Plain),
        new("Blue", Plain),
        new("Dark Blue", Plain),
        new("Caramel", Plain),
        new("Purple Fabric", Plain),
        new("Bright Green", Plain),
        new("Green", Plain),
        new("Dark Green", Plain),
        new("Ceramic", Plain),
        new("Dark Purple Fabric", Plain),
        new("Yellow", Plain),
        new("Bright Orange", Plain),
        new("Orange", Plain),
        new("Butter", Plain),
        new("Sandstone", Plain),
        new("Light Concrete", Plain),
        new("Concrete", Plain),
        new("Dark Concrete", Plain),
        new("Black Concrete", Plain),
        new("Khaki", Plain),
        new("Ice", "The ice material is slippery and super fun. Players can use it for ice slides, parkour and crazy roller coasters.",
            MaterialSpecialProperty.Slippery),
        new("Lava",
            "The lava material is very hot and will set any player on fire that touches it. This Material can be used for traps, parkour and deadly obstacles. It also glows in the dark.", MaterialSpecialProperty.Burning),
        new("Bouncy",
            "Jumping on the bouncy material will launch the player up in the sky. This is great for creating crazy platform games!",
            MaterialSpecialProperty.Bouncy),
        new("Poison",
            "When a player has touched this material he is poisoned! He will die unless he picks up a health pack immediately! This material glows in the dark making it deadly and beautiful.", MaterialSpecialProperty.Poisonous),
        new("Parkour",
            "This material allows players to wall jump. Create games with this material if you want the players to do skillbased parkour moves."),
        new("Bricks", "The brick material is slightly rough which makes players slide less when walking on it."),
        new("Bright Wood", Plain),
        new("Cobblestone", Plain),
        new("Cement", Plain),
        new("Camouflage", Plain),
        new("Green Pavement", Plain),
        new("Ancient Cobblestone", Plain),
        new("Red Bricks", Plain),
        new("Yellow Bricks", Plain),
        new("Zigzag", Plain),
        new("Metal Pattern", Plain),
        new("Metal", Plain),
        new("Mushroom", "This material is slightly slippery AND a little bouncy. This can be used to create challenging obstacles.",
            MaterialSpecialProperty.Bouncy),
        new("Black Ice",
            "The Black Ice material is slippery and super fun. Players can use it for ice slides, parkour and crazy roller coasters.",
            MaterialSpecialProperty.Slippery),
        new("Pink Fabric", Plain),
        new("Red Grid", Plain),
        new("Green Grid", Plain),
        new("Circuit", Plain),
        new("Grey Bricks", Plain),
        new("Spotty", Plain),
        new("Metal Scraps", Plain),
        new("Slime", "Yuck. Slime! This material has a slippery surface and isn't easy to run on.", MaterialSpecialProperty.Bouncy,
            MaterialSpecialProperty.Slippery),
        new("Wrapping Paper", Plain),
        new("Dark Wood", Plain),
        new("Super Bouncy",
            "This material is even more bouncy than the normal bouncy material! Be careful when you jump on this because you might not come back down!"),
        new("Cloud", "This material has a bouncy surface. It also glows in the dark! This can be used for really cool sky effects."),
        new("Soft Destructible",
            "This material can easily be destroyed by weapons, explosives and when it's hit by players or vehicles. You can hide treasures for the players with this.", MaterialSpecialProperty.Destructable),
        new("Medium Destructible",
            "This material can be destroyed by weapons, explosives and when it's hit by players or vehicles. Build a castle with this... And DESTROY it!", MaterialSpecialProperty.Destructable),
        new("Hard Destructible",
            "This material can be destroyed by weapons, explosives and when it's hit by players or vehicles. To destroy this takes real work. Use it to create robust yet destructible walls.", MaterialSpecialProperty.Destructable),
        new("Cracked Ice", "Both destructible and very slippery this material is great for building ice castles!",
            MaterialSpecialProperty.Destructable, MaterialSpecialProperty.Slippery),
    ];
}
