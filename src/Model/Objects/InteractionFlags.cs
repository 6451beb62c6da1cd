/*
 * Packs the permissions of a world object into one 64-bit mask, which an ObjectKind holds in
 * Interaction and builds with the | operator. Some bits grant an operation and others, such as
 * CantAddChildren, forbid one, so adding a bit can also take something away.
 */
namespace Pavuro.Model;

/// <summary>Which operations are allowed for a world object, in the editor and during play.</summary>
[Flags]
public enum InteractionFlags : long
{
    None = 0,
    Selectable = 0x1,
    HasCubeModel = 0x2,
    IsTerrain = 0x4,
    DirectlySelectable = 0x8,
    SelectionRequiresEditGroup = 0x10,
    NotUserTransformable = 0x20,
    DontPushGroupToSelectionStack = 0x40,
    CanRotateX = 0x80,
    CanRotateY = 0x100,
    CanRotateZ = 0x200,
    NotTranslatbleY = 0x400,
    NotTranslatbleXZ = 0x800,
    CanEdit = 0x1000,
    CanClone = 0x2000,
    CanAddToInventory = 0x4000,
    HasSettings = 0x8000,
    CanResetLogic = 0x10000,

    /// <summary>For objects that players test before buying.</summary>
    IsPreview = 0x20000,
    IsUsable = 0x40000,
    CantAddChildren = 0x80000,
    CanUseGameCoins = 0x100000,
    CanUseLevel = 0x200000,
    CanUseStars = 0x400000,
    TranslatbleXZ2D = 0x800000,
    Sounds = 0x1000000,
    CanUseTeam = 0x2000000,
    CanCloneRoot = 0x4000000,
    GlobalSounds = 0x8000000,
    CanUseGameRank = 0x10000000,
    CanEarnGamePoints = 0x20000000,
    CanEarnGamePointsMinor = 0x40000000,
    /// <summary>
    /// This is 2147483648, one more than an int can hold, so the enum needs long as its base from
    /// here on.
    /// </summary>
    CanEnterPlay = 0x80000000,
    CanRespawn = 0x100000000,
}
