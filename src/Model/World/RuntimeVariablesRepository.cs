namespace Pavuro.Model;

/// <summary>
/// The live state in which a kind of world object starts and to which a reset takes it back. The types count as much as
/// the values: a change of another type than the stored one is refused.
/// </summary>
public static class RuntimeVariablesRepository
{
    static readonly Dictionary<WorldObjectType, DataDictionary> runtimeVariables = new()
    {
        [WorldObjectType.PlayModeAvatar] = new()
        {
            ["health"] = 100f,
            ["maxHealth"] = 100,
            ["shield"] = 0f,
            ["isFiring"] = false,
            ["modifiers"] = new DataDictionary(),
            ["currentItem"] = new DataDictionary { ["type"] = (int)AvatarItemType.Hand },
            ["lineOfFire"] = new DataDictionary(),
            ["invulnerable"] = false,
            ["seat"] = -1,
            ["spawnRoleModeType"] = (int)SpawnRoleModeType.Hidden,
            ["headRotationYaw"] = 0f,
            ["headRotationPitch"] = 0f,
            ["pointRotationYaw"] = 0f,
            ["pointRotationPitch"] = 0f,
            ["size"] = 1f,
            ["emote"] = 0,
            ["animation"] = new DataDictionary { ["state"] = "Idle", ["timeStamp"] = 0 },
        },
        [WorldObjectType.BuildModeAvatar] = new()
        {
            ["currentItem"] = new DataDictionary { ["type"] = (int)AvatarItemType.Hand },
            ["headRotationYaw"] = 0f,
            ["headRotationPitch"] = 0f,
            ["pointRotationYaw"] = 0f,
            ["pointRotationPitch"] = 0f,
            ["emote"] = 0,
            ["animation"] = new DataDictionary { ["state"] = "Idle", ["timeStamp"] = 0 },
        },
        [WorldObjectType.HoverCraft] = new()
        {
            ["health"] = 150f,
            ["shield"] = 0f,
            ["isFiring"] = false,
            ["modifiers"] = new DataDictionary(),
            ["currentItem"] = new DataDictionary(),
            ["isDead"] = false,
        },
        [WorldObjectType.MonoPlane] = new()
        {
            ["health"] = 80f,
            ["shield"] = 0f,
            ["isFiring"] = false,
            ["modifiers"] = new DataDictionary(),
            ["currentItem"] = new DataDictionary(),
            ["isDead"] = false,
        },
        [WorldObjectType.HamsterWheel] = new()
        {
            ["health"] = 150f,
            ["shield"] = 0f,
            ["isFiring"] = false,
            ["modifiers"] = new DataDictionary(),
            ["currentItem"] = new DataDictionary(),
            ["isDead"] = false,
            ["isMovingForward"] = false,
            ["isMovingBackwards"] = false,
            ["isGrounded"] = false,
        },
        [WorldObjectType.JetPack] = new()
        {
            ["health"] = 20f,
            ["shield"] = 0f,
            ["modifiers"] = new DataDictionary(),
            ["isDead"] = false,
            ["jetMode"] = (byte)0,
        },
        [WorldObjectType.AdvancedGhost] = new()
        {
            ["health"] = 80f,
            ["shield"] = 0f,
            ["modifiers"] = new DataDictionary(),
            ["deathTime"] = 0,
        },
        [WorldObjectType.SentryGun] = new()
        {
            ["health"] = 300f,
            ["shield"] = 0f,
        },
        [WorldObjectType.CollectibleItem] = new()
        {
            ["takenByList"] = new DataDictionary(),
        },
    };

    /// <summary>The caller's own copy of what an object of this kind starts with; empty for most kinds.</summary>
    public static DataDictionary GetRuntimeVariables(WorldObjectType worldObjectType) =>
        runtimeVariables.TryGetValue(worldObjectType, out var defaults) ? HashtableFunctions.DeepCopyHashTable(defaults) : new();

    /// <summary>Sets every value that this kind starts with; what the kind doesn't name stays as it is.</summary>
    public static void SetupRuntimeVariable(WorldObjectType worldObjectType, DataDictionary targetRuntimeVariables) =>
        CommonUtils.PartialUpdateHashtable(targetRuntimeVariables, GetRuntimeVariables(worldObjectType));
}
