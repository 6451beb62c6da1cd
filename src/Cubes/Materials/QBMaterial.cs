namespace Pavuro.Cubes;

/// <summary>What a cube's face is made of: how it feels, what touching it does, and what it costs to build with.</summary>
public sealed class QBMaterial
{
    /// <summary>Shown and sold.</summary>
    /// <param name="buttonPictures">Takes the button's picture, outside of play mode.</param>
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
        ButtonTexture = buttonPictures.OrNone()?.TakePicture(Mesh);
    }

    /// <summary>Only felt.</summary>
    public QBMaterial(PhysicalProperties physicalProperties, AvatarModifierPackageType modifierPackageType)
    {
        PhysicalProperties = physicalProperties;
        ModifierPackageType = modifierPackageType;
    }

    public string Name { get; } = "";

    /// <summary>Under feet.</summary>
    public MaterialSound Sound { get; init; } = MaterialSound.Hard;

    public string Description { get; } = "";

    public PhysicalProperties PhysicalProperties { get; }

    /// <summary>What touching it does to a body.</summary>
    public AvatarModifierPackageType ModifierPackageType { get; }

    public int UnlockPriceGold { get; set; }

    /// <summary>Whether the player may build with it.</summary>
    public bool IsUnlocked { get; set; }

    /// <summary>A single cube of it, to be drawn like all cubes.</summary>
    public Mesh? Mesh { get; }

    public Texture? ButtonTexture { get; set; }

    public bool IsDestructible => PhysicalProperties.Toughness != 0;

    /// <summary>Whether builders may choose it: what breaks is for terrains.</summary>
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

/// <summary>How a material sounds when it is hit.</summary>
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
