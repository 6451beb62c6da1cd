/*
 * Holds the templates from which world objects are copied, grouped into avatars, self-acting
 * objects and vehicles, logic, game modes and surroundings. Some slots are typed as a specific
 * class, so readers use its members without a cast; the others are a general ObjectTemplate or
 * SceneObject. There is no lookup by kind here: whoever creates an object names the property it
 * needs. Values arrive through the setters and are null before that, so assignment has to come
 * before the first copy.
 */
using Pavuro.Client.Avatar;
using Pavuro.Client.GameModes;
using Pavuro.Client.Logic;
using Pavuro.Client.Npcs;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.Vehicles;

namespace Pavuro.Client.World;

public sealed partial class TemplatePool
{
    // What each kind of world object is a copy of. First avatars and what belongs to them.

    public SceneObject QBLocalAvatarTemplate { get; set; } = null!;

    /// <summary>
    /// Separate from the local avatar's template, so anything that both should have must be set up
    /// for both.
    /// </summary>
    public SceneObject QBRemoteAvatarTemplate { get; set; } = null!;

    public SceneObject QBAvatarLocalBuildModeTemplate { get; set; } = null!;

    public SceneObject QBAvatarRemoteBuildModeTemplate { get; set; } = null!;

    public SceneObject QBPreviewAvatarTemplate { get; set; } = null!;

    public QBBodyObject QBBodyTemplate { get; set; } = null!;

    public QBAvatarSpawnRoleCreatorObject QBAvatarSpawnRoleCreatorTemplate { get; set; } = null!;

    // Those who act on their own, and vehicles.

    public AdvancedGhostObject QBAdvancedGhostTemplate { get; set; } = null!;

    /// <summary>
    /// A plain SceneObject, while QBAdvancedGhostTemplate is typed, so code for one ghost does not
    /// fit the other unchanged.
    /// </summary>
    public SceneObject QBGhostTemplate { get; set; } = null!;

    public SceneObject QBGhostInstanceTemplate { get; set; } = null!;

    public QBSentryGunObject QBSentryGunTemplate { get; set; } = null!;

    /// <summary>
    /// The four vehicle slots share VehicleBaseObject, so the compiler accepts a swapped
    /// assignment, and anything specific to one vehicle needs a cast.
    /// </summary>
    public VehicleBaseObject QBHamsterWheelTemplate { get; set; } = null!;

    public VehicleBaseObject QBHoverCraftTemplate { get; set; } = null!;

    public VehicleBaseObject QBJetPackTemplate { get; set; } = null!;

    /// <summary>
    /// The deluxe jet pack is filled separately and does not fall back to QBJetPackTemplate.
    /// </summary>
    public VehicleBaseObject QBJetPackDeluxeTemplate { get; set; } = null!;

    public SpawnerObject SpawnerObjectTemplate { get; set; } = null!;

    // Logic.

    public ObjectTemplate QBAndTemplate { get; set; } = null!;

    public ObjectTemplate QBNegateTemplate { get; set; } = null!;

    public ObjectTemplate QBRandomBoxTemplate { get; set; } = null!;

    public ObjectTemplate QBToggleBoxTemplate { get; set; } = null!;

    public ObjectTemplate QBPulseBoxTemplate { get; set; } = null!;

    public ObjectTemplate QBTimeTriggerTemplate { get; set; } = null!;

    public ObjectTemplate QBBatteryTemplate { get; set; } = null!;

    public QBCountingCubeObject QBCountingCubeTemplate { get; set; } = null!;

    public QBPointLightObject QBPointLightTemplate { get; set; } = null!;

    public QBTextMsgObject QBTextMsgTemplate { get; set; } = null!;

    public SoundEmitterObject QBSoundEmitterTemplate { get; set; } = null!;

    /// <summary>
    /// Shares its type with QBSoundEmitterTemplate, so the choice of property tells global from
    /// ordinary, not the type.
    /// </summary>
    public SoundEmitterObject QBGlobalSoundEmitterTemplate { get; set; } = null!;

    public QBObjectEnablerObject QBObjectEnablerTemplate { get; set; } = null!;

    public QBPressurePlateObject QBPressurePlateTemplate { get; set; } = null!;

    public QBTriggerBoxObject QBTriggerBoxTemplate { get; set; } = null!;

    public TriggerCubeTemplate TriggerCubeTemplate { get; set; } = null!;

    public UseLeverObject UseLeverTemplate { get; set; } = null!;

    public ShootableButtonObject ShootableButtonTemplate { get; set; } = null!;

    /// <summary>
    /// Fire, smoke and explosives have no class of their own here, unlike the typed slots around
    /// them.
    /// </summary>
    public ObjectTemplate QBFireTemplate { get; set; } = null!;

    public ObjectTemplate QBSmokeTemplate { get; set; } = null!;

    public ObjectTemplate QBExplosivesTemplate { get; set; } = null!;

    public WindTurbineObject WindTurbineTemplate { get; set; } = null!;

    public SceneObject QBMovingPlatformGroupTemplate { get; set; } = null!;

    public SceneObject QBMovingPlatformNodeTemplate { get; set; } = null!;

    public SceneObject QBTeleportGroupTemplate { get; set; } = null!;

    public QBTeleporterObject QBTeleporterTemplate { get; set; } = null!;

    /// <summary>Takes an avatar from one teleporter to the other.</summary>
    public TeleportAvatar TeleportAvatarTemplate { get; set; } = null!;

    // Game modes.

    public ObjectTemplate QBSpawnPointBlueTemplate { get; set; } = null!;

    /// <summary>
    /// Blue, red, green and yellow are all ObjectTemplate, so a mixed-up colour compiles and shows
    /// only in play.
    /// </summary>
    public ObjectTemplate QBSpawnPointRedTemplate { get; set; } = null!;

    public ObjectTemplate QBSpawnPointGreenTemplate { get; set; } = null!;

    public ObjectTemplate QBSpawnPointYellowTemplate { get; set; } = null!;

    public ObjectTemplate QBFlagTemplate { get; set; } = null!;

    public ObjectTemplate TimeAttackFlagTemplate { get; set; } = null!;

    public ObjectTemplate QBCheckpointTemplate { get; set; } = null!;

    public ObjectTemplate QBGoalTemplate { get; set; } = null!;

    public ObjectTemplate QBKillLimitTemplate { get; set; } = null!;

    public ObjectTemplate QBOculusKillLimitTemplate { get; set; } = null!;

    public ObjectTemplate QBRoundCubeTemplate { get; set; } = null!;

    public ObjectTemplate TeamEditorTemplate { get; set; } = null!;

    public QBCollectibleObject QBCollectibleTemplate { get; set; } = null!;

    /// <summary>
    /// Same type as QBCollectibleTemplate, so code written against that type can take either.
    /// </summary>
    public QBCollectibleObject QBCollectibleFantaTemplate { get; set; } = null!;

    public QBGameCoinObject QBGameCoinTemplate { get; set; } = null!;

    public ObjectTemplate QBGameCoinChestTemplate { get; set; } = null!;

    public QBGamePointObject GamePointTemplate { get; set; } = null!;

    /// <summary>
    /// The chest is a general ObjectTemplate while the single point is typed; the coin pair above
    /// is split the same way.
    /// </summary>
    public ObjectTemplate GamePointChestTemplate { get; set; } = null!;

    public CollectTheItemLineObject CollectTheItemTemplate { get; set; } = null!;

    public CollectTheItemObject CollectTheItemCollectableTemplate { get; set; } = null!;

    public CollectTheItemDropOffObject CollectTheItemDropOffTemplate { get; set; } = null!;

    // The surroundings.

    public ObjectTemplate QBWaterPlaneTemplate { get; set; } = null!;

    /// <summary>
    /// The slots for surroundings all use the general type, so members of a more specific class are
    /// not reachable through them directly.
    /// </summary>
    public ObjectTemplate QBGravityCubeTemplate { get; set; } = null!;

    public ObjectTemplate QBSkyboxTemplate { get; set; } = null!;

    public ObjectTemplate QBCameraSettingsTemplate { get; set; } = null!;
}
