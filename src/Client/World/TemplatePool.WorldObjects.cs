/*
 * Gives the client a named slot for each template from which world objects are copied. The
 * instance properties start out null and have to be assigned before anything uses them; readers
 * reach them through Instance, which OnCreate sets. Slots declared as ObjectTemplate come first,
 * followed by the SceneObject ones. Pickups and jet packs are looked up by type in two static
 * tables instead, which exist without an instance and keep their entries when Instance changes.
 */
namespace Pavuro.Client.World;

/// <summary>What each kind of world object is a copy of. The content fills it in.</summary>
public sealed partial class TemplatePool
{
    /// <summary>
    /// The null! only quiets the nullable check, here and below: a slot left unassigned raises
    /// nothing until its value is used.
    /// </summary>
    public ObjectTemplate CollectTheItemCollectableTemplate { get; set; } = null!;

    public ObjectTemplate CollectTheItemDropOffTemplate { get; set; } = null!;

    public ObjectTemplate CollectTheItemTemplate { get; set; } = null!;

    /// <summary>
    /// Chest and single point are separate slots of one type, so swapping them in an assignment
    /// compiles without a warning.
    /// </summary>
    public ObjectTemplate GamePointChestTemplate { get; set; } = null!;

    public ObjectTemplate GamePointTemplate { get; set; } = null!;

    public ObjectTemplate QBAdvancedGhostTemplate { get; set; } = null!;

    public ObjectTemplate QBAndTemplate { get; set; } = null!;

    public ObjectTemplate QBAvatarSpawnRoleCreatorTemplate { get; set; } = null!;

    public ObjectTemplate QBBatteryTemplate { get; set; } = null!;

    public ObjectTemplate QBBodyTemplate { get; set; } = null!;

    public ObjectTemplate QBCameraSettingsTemplate { get; set; } = null!;

    public ObjectTemplate QBCheckpointTemplate { get; set; } = null!;

    public ObjectTemplate QBCollectibleTemplate { get; set; } = null!;

    public ObjectTemplate QBCountingCubeTemplate { get; set; } = null!;

    public ObjectTemplate QBExplosivesTemplate { get; set; } = null!;

    public ObjectTemplate QBFireTemplate { get; set; } = null!;

    public ObjectTemplate QBFlagTemplate { get; set; } = null!;

    public ObjectTemplate QBGameCoinChestTemplate { get; set; } = null!;

    public ObjectTemplate QBGameCoinTemplate { get; set; } = null!;

    /// <summary>
    /// Separate from QBSoundEmitterTemplate; assigning one does not fill the other.
    /// </summary>
    public ObjectTemplate QBGlobalSoundEmitterTemplate { get; set; } = null!;

    public ObjectTemplate QBGoalTemplate { get; set; } = null!;

    public ObjectTemplate QBGravityCubeTemplate { get; set; } = null!;

    public ObjectTemplate QBHamsterWheelTemplate { get; set; } = null!;

    public ObjectTemplate QBHoverCraftTemplate { get; set; } = null!;

    public ObjectTemplate QBKillLimitTemplate { get; set; } = null!;

    public ObjectTemplate QBNegateTemplate { get; set; } = null!;

    public ObjectTemplate QBObjectEnablerTemplate { get; set; } = null!;

    /// <summary>
    /// Set independently of QBKillLimitTemplate; nothing here falls back from one to the other.
    /// </summary>
    public ObjectTemplate QBOculusKillLimitTemplate { get; set; } = null!;

    public ObjectTemplate QBPointLightTemplate { get; set; } = null!;

    public ObjectTemplate QBPressurePlateTemplate { get; set; } = null!;

    public ObjectTemplate QBPulseBoxTemplate { get; set; } = null!;

    public ObjectTemplate QBRandomBoxTemplate { get; set; } = null!;

    public ObjectTemplate QBRoundCubeTemplate { get; set; } = null!;

    public ObjectTemplate QBSentryGunTemplate { get; set; } = null!;

    public ObjectTemplate QBSkyboxTemplate { get; set; } = null!;

    public ObjectTemplate QBSmokeTemplate { get; set; } = null!;

    public ObjectTemplate QBSoundEmitterTemplate { get; set; } = null!;

    /// <summary>
    /// The four spawn point colours have a slot each instead of a table, so code that picks by
    /// colour must name the property, and a fifth colour would need a new one.
    /// </summary>
    public ObjectTemplate QBSpawnPointBlueTemplate { get; set; } = null!;

    public ObjectTemplate QBSpawnPointGreenTemplate { get; set; } = null!;

    public ObjectTemplate QBSpawnPointRedTemplate { get; set; } = null!;

    public ObjectTemplate QBSpawnPointYellowTemplate { get; set; } = null!;

    public ObjectTemplate QBTeleporterTemplate { get; set; } = null!;

    public ObjectTemplate QBTextMsgTemplate { get; set; } = null!;

    public ObjectTemplate QBTimeTriggerTemplate { get; set; } = null!;

    public ObjectTemplate QBToggleBoxTemplate { get; set; } = null!;

    public ObjectTemplate QBTriggerBoxTemplate { get; set; } = null!;

    public ObjectTemplate QBWaterPlaneTemplate { get; set; } = null!;

    public ObjectTemplate ShootableButtonTemplate { get; set; } = null!;

    public ObjectTemplate SpawnerObjectTemplate { get; set; } = null!;

    public ObjectTemplate TeamEditorTemplate { get; set; } = null!;

    public ObjectTemplate TimeAttackFlagTemplate { get; set; } = null!;

    public ObjectTemplate TriggerCubeTemplate { get; set; } = null!;

    public ObjectTemplate UseLeverTemplate { get; set; } = null!;

    public ObjectTemplate WindTurbineTemplate { get; set; } = null!;

    /// <summary>
    /// From here the slots hold a SceneObject rather than an ObjectTemplate. Local and remote build
    /// mode avatars are separate, so both have to be assigned.
    /// </summary>
    public SceneObject QBAvatarLocalBuildModeTemplate { get; set; } = null!;

    public SceneObject QBAvatarRemoteBuildModeTemplate { get; set; } = null!;

    public SceneObject QBGhostInstanceTemplate { get; set; } = null!;

    public SceneObject QBLocalAvatarTemplate { get; set; } = null!;

    public SceneObject QBMovingPlatformGroupTemplate { get; set; } = null!;

    public SceneObject QBMovingPlatformNodeTemplate { get; set; } = null!;

    public SceneObject QBPreviewAvatarTemplate { get; set; } = null!;

    public SceneObject QBRemoteAvatarTemplate { get; set; } = null!;

    public SceneObject QBTeleportGroupTemplate { get; set; } = null!;

    /// <summary>What lies in the world to be picked up, by the item that it gives.</summary>
    public static Dictionary<AvatarItemType, EquipableData> PickupTemplateLUT { get; } = [];

    /// <summary>
    /// Keyed by jet pack type, so a new type needs an entry and no new property. There is no
    /// setter: entries go into this one dictionary, where Add throws on a key that is already
    /// present and indexing a missing key throws KeyNotFoundException.
    /// </summary>
    public static Dictionary<QBJetPack.JetPackType, ObjectTemplate> JetPackTemplateLUT { get; } = [];
}
