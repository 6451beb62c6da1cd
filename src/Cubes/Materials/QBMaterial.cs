namespace Pavuro.Cubes;

/// <summary>The material of a cube's face: its physics, its effect on players who touch it, and its price.</summary>
public sealed class QBMaterial
{
    /// <summary>Creates a material for the shop and the editor.</summary>
    /// <param name="buttonPictures">Renders the button's image, except in play mode.</param>
    public QBMaterial(int materialId, string name, string description, PhysicalProperties physicalProperties,
        AvatarModifierPackageType modifierPackageType,
        int priceGold, bool isUnlocked, MaterialButtonTextureGenerator? buttonPictures = null)
        : this(physicalProperties, modifierPackageType)
    {
        Name = name;
        Description = description;
        UnlockPriceGold = priceGold;
        IsUnlocked = isUnlocked;
        Mesh = CubeOf((byte)materialId);
        ButtonTexture = buttonPictures.OrNull()?.TakePicture(Mesh);
    }

    /// <summary>Creates a material that only has physics.</summary>
    public QBMaterial(PhysicalProperties physicalProperties, AvatarModifierPackageType modifierPackageType)
    {
        PhysicalProperties = physicalProperties;
        ModifierPackageType = modifierPackageType;
    }

    public string Name { get; } = "";

    /// <summary>The sound of footsteps.</summary>
    public MaterialSound Sound { get; init; } = MaterialSound.Hard;

    public string Description { get; } = "";

    public PhysicalProperties PhysicalProperties { get; }

    /// <summary>The effect on players who touch it.</summary>
    public AvatarModifierPackageType ModifierPackageType { get; }

    public int UnlockPriceGold { get; set; }

    public bool IsUnlocked { get; set; }

    /// <summary>A single cube, to be rendered like all cubes.</summary>
    public Mesh? Mesh { get; }

    public Texture? ButtonTexture { get; set; }

    public bool IsDestructible => PhysicalProperties.Toughness != 0;

    /// <summary>Whether builders may select it. Destructible materials are only for terrains.</summary>
    public bool IsAvailable => QBMaterialRepository.AllowDestructibleMaterialSelection || !IsDestructible;

    static Mesh CubeOf(byte material)
    {
        var grid = new CellGrid();
        grid.Set(0, 0, 0, new(material));
        var mesher = MeshDataPool.Mesher;
        mesher.Build(grid);
        var mesh = new Mesh { Name = $"Material {material}" };
        // One tile on each side.
        mesh.SetPackedQuads(CubeVertex.Layout, mesher.Vertices, new(Vector3.Zero, Vector3.One),
            new(new(-0.5f), CubeVertex.Step, new(0, 0, 0, CubeVertex.Step)));
        return mesh;
    }
}

/// <summary>The sound when a material is hit.</summary>
public enum MaterialSound
{
    None,
    Soft,
    Hard,
    Wet,
    Parkeur,
    Bouncy,
    WhatEver,
}
