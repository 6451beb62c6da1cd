/*
 * Builds the table of object kinds for a world's surroundings, with their flags, connectors and
 * default settings. The static initializer fills it once, and Sea makes the two water entries, so
 * that they differ only in type and flags. Settings entries pass through ObjectSettings.Add, so
 * the type and range given here also decide which later values ObjectSetting.Allows accepts.
 */
using static Pavuro.Model.Connectors;
using static Pavuro.Model.InteractionFlags;
using static Pavuro.Model.ObjectKind;
using static Pavuro.Model.WorldObjectType;
using Doc = Pavuro.Model.QBWorldObjectDocumentationType;

namespace Pavuro.Model;

/// <summary>What holds for the whole world: sky, sea, gravity, cameras, and the options of its owner.</summary>
static class SurroundingKinds
{
    /// <summary>
    /// A name repeated within one Settings block makes Add throw, which would fail this
    /// initializer.
    /// </summary>
    public static readonly ObjectKind[] All =
    [
        new(Theme) { IsUnique = true, Interaction = InteractionFlags.None, Settings = { { "identifier", "" }, { "settings", new DataDictionary() } } },
        new(Skybox)
        {
            Connectors = Input, DefaultInput = true, Interaction = Placed | HasSettings | CanResetLogic, Documentation = Doc.Skybox,
            Settings = { { "color", new[] { 0.373f, 0.706f, 0.996f }, 0, 1 }, { "sunAngle", 80f, 0, 360 }, { "fogDensity", 0.007f, 0.005f, 0.05f } },
        },
        Sea(WaterPlane, HasSettings),
        Sea(WaterPlanePreset, InteractionFlags.None),
        new(GravityCube) { IsUnique = true, Interaction = Placed | HasSettings, Settings = { { "gravity", 20f } } },
        new(CameraSettings)
        {
            IsUnique = true, Interaction = Selectable | CanRotateY | HasSettings, Documentation = Doc.CameraSettings, Settings = { { "distanceToAvatar", 5f, 3, 10 } },
        },
        new(GamePassProgressionDataObject)
        {
            IsUnique = true, KeptBy = Keeper.World, Interaction = InteractionFlags.None,
            Settings =
            {
                { "gamePassProgressionEnabled", false },
                { "gamePassProgressionDataObject", """{"xpTierRewards":{"xpTierRewards":{"Tier1":50,"Tier2":100,"Tier3":200}}}""" },
            },
        },
        new(GameOptionsDataObject) { IsUnique = true, KeptBy = Keeper.World, Interaction = InteractionFlags.None },
    ];

    /// <summary>
    /// Both seas get waterColor, but only WaterPlane gets HasSettings. Allows takes three parts
    /// from 0 to 1, so 0.1, 0.2, 0.5 passes and 0.1, 0.2, 1.5 doesn't.
    /// </summary>
    static ObjectKind Sea(WorldObjectType type, InteractionFlags more) => new(type)
    {
        IsUnique = true, Interaction = Selectable | CanRotateY | more, Documentation = Doc.WaterPlane, Settings = { { "waterColor", new[] { 0.1f, 0.2f, 0.5f }, 0, 1 } },
    };
}
