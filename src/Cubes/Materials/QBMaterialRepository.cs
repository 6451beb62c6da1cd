namespace Pavuro.Cubes;

/// <summary>The materials of a session. Their ids are the order in which the server sent them.</summary>
public sealed class QBMaterialRepository
{
    /// <summary>The material of new cubes.</summary>
    public const int DEFAULT_MATERIAL_ID = 21;

    const int UnknownMaterialId = 24;

    readonly List<QBMaterial> materials = [];
    readonly QBMaterial noMaterial;
    bool allowDestructibleMaterialSelection;

    public QBMaterialRepository()
    {
        SessionState.Set(this);
        var description = MaterialDescription.MaterialDescriptions[UnknownMaterialId];
        noMaterial = new(UnknownMaterialId, description.Name, description.Description, PhysicalPropertiesDefault,
            AvatarModifierPackageType.None, 0, false);
    }

    /// <summary>The session's materials. Without a session, there is only the default material.</summary>
    public static QBMaterialRepository Current => SessionState.Get<QBMaterialRepository>();

    public static PhysicalProperties PhysicalPropertiesDefault { get; } = new(0.43f, 0, 1, 20, 0);

    /// <summary>True while terrain is being edited.</summary>
    public static bool AllowDestructibleMaterialSelection
    {
        get => Current.allowDestructibleMaterialSelection;
        set => Current.allowDestructibleMaterialSelection = value;
    }

    /// <summary>The material for bodies that touch nothing.</summary>
    public QBMaterial InAirMaterial { get; } = new(default, AvatarModifierPackageType.None);

    public int MaterialCount => materials.Count;

    /// <param name="physicalProperties">Friction, bounciness, softness, static friction and toughness.</param>
    public void AddMaterial(string name, string description, AvatarModifierPackageType modifierPackageType, int priceGold, bool isUnlocked,
        ReadOnlySpan<float> physicalProperties, MaterialButtonTextureGenerator? buttonPictures = null,
        MaterialSound sound = MaterialSound.Hard) =>
        materials.Add(new(materials.Count, name, description,
            new(physicalProperties[0], physicalProperties[1], physicalProperties[2], physicalProperties[3], physicalProperties[4]),
            modifierPackageType, priceGold, isUnlocked, buttonPictures) { Sound = sound });

    /// <summary>Adds the server's materials in order. The default material must be indestructible and unlocked.</summary>
    public void AddMaterials(IEnumerable<MaterialRecord> entries, MaterialButtonTextureGenerator? buttonPictures = null)
    {
        foreach (var entry in entries)
            AddMaterial(entry.Name, entry.Description, (AvatarModifierPackageType)entry.Modifier, entry.Price,
                entry.IsUnlocked, entry.Physics,
                buttonPictures, (MaterialSound)entry.Sound);
        var first = GetMaterial(DEFAULT_MATERIAL_ID);
        if (first.IsDestructible || !first.IsUnlocked)
            throw new InvalidDataException("Default material is invalid");
    }

    /// <summary>Never null: unknown ids return a default material.</summary>
    public QBMaterial GetMaterial(byte materialId) => materialId < materials.Count ? materials[materialId] : noMaterial;

    public PhysicalProperties GetMaterialPhysicalProperties(byte materialId) => GetMaterial(materialId).PhysicalProperties;

    public void SetMaterialPrice(byte materialId, int materialUnlockPriceGold) =>
        materials[materialId].UnlockPriceGold = materialUnlockPriceGold;

    public void SetMaterialUnlocked(byte materialId, bool unlocked) => materials[materialId].IsUnlocked = unlocked;

    public bool AllMaterialUnlocked() => materials.TrueForAll(material => material.IsUnlocked);
}
