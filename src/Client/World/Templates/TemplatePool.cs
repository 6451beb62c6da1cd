/*
 * Holds the objects that the game copies for pickups and jet packs and the help for cube editing,
 * and offers them through static members. OnCreate publishes the component as Instance and builds
 * two tables from the template members; the static properties read the tables through Instance at
 * each access. The templates must be assigned before OnCreate, because the tables take the
 * references once and don't follow later assignments. While Instance is null, reading a table
 * throws.
 */
using Pavuro.Client.Editor;
using Pavuro.Client.Items;
using Pavuro.Client.Vehicles;

namespace Pavuro.Client.World;

/// <summary>What the game copies and applies by reference: templates, materials and effects. The content fills it in.</summary>
public sealed partial class TemplatePool : Component
{
    /// <summary>
    /// Starts empty and is replaced as a whole by BuildLookupTables.
    /// </summary>
    Dictionary<AvatarItemType, EquipableData> pickupTemplates = [];
    /// <summary>
    /// Filled together with pickupTemplates, so both tables are ready when OnCreate returns.
    /// </summary>
    Dictionary<QBJetPack.JetPackType, VehicleBaseObject> jetPackTemplates = [];

    /// <summary>Of the running game; null before and after it.</summary>
    public static TemplatePool Instance { get; private set; } = null!;

    /// <summary>What lies in the world to be picked up, by the item that it gives.</summary>
    public static IReadOnlyDictionary<AvatarItemType, EquipableData> PickupTemplateLUT => Instance.pickupTemplates;

    /// <summary>
    /// A type without an entry makes the indexer throw a KeyNotFoundException; callers that aren't
    /// sure of the type need TryGetValue.
    /// </summary>
    public static IReadOnlyDictionary<QBJetPack.JetPackType, VehicleBaseObject> JetPackTemplateLUT => Instance.jetPackTemplates;

    /// <summary>Of everything that appears many times a second.</summary>
    public EnumPoolManager EnumPoolManager { get; set; } = null!;

    /// <summary>Explains what can be done with the part of a cube that is under the pointer; null where there is nothing to explain.</summary>
    public static Rect? CubeEditHelpTextBubble(CubeModelingStateMachine.HoverType hovered) => hovered switch
    {
        CubeModelingStateMachine.HoverType.Corner => Instance.CubeEditCornerHelp,
        CubeModelingStateMachine.HoverType.Edge => Instance.CubeEditEdgeHelp,
        CubeModelingStateMachine.HoverType.Face => Instance.CubeEditFaceHelp,
        _ => null,
    };

    /// <summary>
    /// A pool that is created while another exists takes over Instance, and with it the static
    /// tables.
    /// </summary>
    protected override void OnCreate()
    {
        Instance = this;
        BuildLookupTables();
    }

    /// <summary>
    /// Leaves the tables alone; only the static reference could outlive the component.
    /// </summary>
    protected override void OnDestroy()
    {
        // If pool B was created before pool A is destroyed, Instance is already B, and the end of
        // A must not clear it.
        if (ReferenceEquals(Instance, this))
            Instance = null!;
    }

    /// <summary>
    /// A new item or jet pack type needs an entry here before it can be looked up.
    /// </summary>
    void BuildLookupTables()
    {
        // The second argument sorts the items: Health, Mutant, NinjaRun, MousePack and GrowthPack
        // are modifiers, the others weapons.
        pickupTemplates = new()
        {
            [AvatarItemType.CenterGun] = new(AvatarCenterGunTemplate, AvatarEquipableType.Weapon),
            [AvatarItemType.ImpulseGun] = new(AvatarImpulseGunTemplate, AvatarEquipableType.Weapon),
            [AvatarItemType.Health] = new(AvatarHealthTemplate, AvatarEquipableType.Modifier),
            [AvatarItemType.Bazooka] = new(AvatarBazookaTemplate, AvatarEquipableType.Weapon),
            [AvatarItemType.RailGun] = new(AvatarRailGunTemplate, AvatarEquipableType.Weapon),
            [AvatarItemType.Mutant] = new(AvatarMutantTemplate, AvatarEquipableType.Modifier),
            [AvatarItemType.Sword] = new(AvatarSwordTemplate, AvatarEquipableType.Weapon),
            [AvatarItemType.Shotgun] = new(AvatarShotgunTemplate, AvatarEquipableType.Weapon),
            [AvatarItemType.Flamethrower] = new(AvatarFlamethrowerTemplate, AvatarEquipableType.Weapon),
            [AvatarItemType.CubeGun] = new(AvatarCubeGunTemplate, AvatarEquipableType.Weapon),
            [AvatarItemType.NinjaRun] = new(AvatarNinjaRunTemplate, AvatarEquipableType.Modifier),
            [AvatarItemType.SixShooter] = new(AvatarSixShooterTemplate, AvatarEquipableType.Weapon),
            [AvatarItemType.DoubleSixShooter] = new(AvatarDoubleSixShooterTemplate, AvatarEquipableType.Weapon),
            [AvatarItemType.ThrowingStar] = new(AvatarThrowingStarTemplate, AvatarEquipableType.Weapon),
            [AvatarItemType.MultiThrowingStar] = new(AvatarMultiThrowingStarTemplate, AvatarEquipableType.Weapon),
            [AvatarItemType.MouseGun] = new(AvatarMouseGunTemplate, AvatarEquipableType.Weapon),
            [AvatarItemType.GrowthGun] = new(AvatarGrowthGunTemplate, AvatarEquipableType.Weapon),
            [AvatarItemType.MousePack] = new(AvatarMousePackTemplate, AvatarEquipableType.Modifier),
            [AvatarItemType.GrowthPack] = new(AvatarGrowthPackTemplate, AvatarEquipableType.Modifier),
            [AvatarItemType.HealRay] = new(AvatarHealRayTemplate, AvatarEquipableType.Weapon),
        };
        // Here the value is the template itself, without a wrapper that says how it is equipped.
        jetPackTemplates = new() { [QBJetPack.JetPackType.JetPack] = QBJetPackTemplate, [QBJetPack.JetPackType.JetPackDeluxe] = QBJetPackDeluxeTemplate };
    }
}
