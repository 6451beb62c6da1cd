/*
 * Holds the settings of one material and hands them on in two ways: Register adds it to the
 * running session, ToString writes it as an SQL statement. OverrideMaterials calls both for its
 * whole list. The id is the repository's count at the time of Register, so the order of calls
 * decides it.
 */
using System.Globalization;

namespace Pavuro.Cubes;

/// <summary>A test material that the server doesn't know yet.</summary>
public sealed class OverrideMaterial : Component
{
    public PhysicalProperties PhysicalProperties { get; set; } = QBMaterialRepository.PhysicalPropertiesDefault;

    public string MaterialName { get; set; } = "Light Red";

    public string Description { get; set; } = "A basic building material.\nHint: Try using different colors!";

    /// <summary>
    /// Only goes into the SQL line; Register doesn't use it.
    /// </summary>
    public string Path { get; set; } = "Cube/Materials/scarletred00";

    public MaterialSound MaterialSound { get; set; }

    public AvatarModifierPackageType ModifierPackageType { get; set; }

    public int PriceGold { get; set; }

    public bool IsUnlocked { get; set; } = true;

    public void Register(QBMaterialRepository materials)
    {
        var (friction, bouncyness, softness, staticFriction, toughness) = PhysicalProperties;
        // AddMaterial reads the five numbers by index, so their order must stay as it is.
        materials.AddMaterial(MaterialName, Description, ModifierPackageType, PriceGold, IsUnlocked,
            [friction, bouncyness, softness, staticFriction, toughness]);
    }

    /// <summary>The SQL line that adds the material to the server's database, with the scene object's name.</summary>
    public override string ToString()
    {
        var (friction, bouncyness, softness, staticFriction, toughness) = PhysicalProperties;
        // The invariant culture keeps 0.43 from becoming 0,43, and the casts write enums as
        // numbers instead of names.
        return string.Format(CultureInfo.InvariantCulture,
            "INSERT INTO `Material` (`Name`, `Description`, `Path`, `MaterialSound`, `AvatarModifierPackageType`, `MaterialAnimatorTypeName`, `UnlockPrice`, `Friction`, `Bouncyness`, `Softness`, `StaticFriction`, `Toughness`) VALUES ('{0}', '{1}', '{2}', '{3}', '{4}', '', '{5}', '{6}', '{7}', '{8}', '{9}', '{10}');\n",
            Quote(Object.Name), Quote(Description), Quote(Path), (int)MaterialSound, (int)ModifierPackageType, PriceGold,
            friction, bouncyness, softness, staticFriction, toughness);
    }

    /// <summary>
    /// Turns It's into It''s, as a single apostrophe would end the SQL string. Line breaks stay as
    /// they are.
    /// </summary>
    static string Quote(string text) => text.Replace("\\", "\\\\").Replace("'", "''");
}
