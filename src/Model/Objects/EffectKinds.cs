/*
 * Describes, as data, the kinds of objects that turn a signal into light, text, sound, fire, smoke
 * or an explosion, and the global sound. Connectors gives a kind its input. DefaultInput also
 * decides whether an object takes part in the logic, because LogicObjectManager.Add skips kinds
 * where it is null. Lamp builds the entries of both light types, which differ only in type and
 * interaction.
 */
using static Pavuro.Model.Connectors;
using static Pavuro.Model.InteractionFlags;
using static Pavuro.Model.ObjectKind;
using static Pavuro.Model.WorldObjectType;
using Doc = Pavuro.Model.QBWorldObjectDocumentationType;

namespace Pavuro.Model;

/// <summary>What logic signals make seen, heard and felt. Most of it is on as long as nothing is linked.</summary>
static class EffectKinds
{
    /// <summary>
    /// For effects with settings. LightPreset and Explosives do without HasSettings, and
    /// SoundEmitter without CanResetLogic.
    /// </summary>
    const InteractionFlags Switched = Placed | HasSettings | CanResetLogic;

    /// <summary>
    /// In a setting with limits, the default comes first, then the minimum and the maximum:
    /// textSize is 0.2, within 0.1 to 0.4. For a colour, one pair of limits covers the whole array.
    /// </summary>
    public static readonly ObjectKind[] All =
    [
        Lamp(PointLight, Switched),
        Lamp(LightPreset, Placed | CanResetLogic),
        new(TextMsg)
        {
            Connectors = Input, DefaultInput = true, Height = 1, Interaction = Switched, Documentation = Doc.Text,
            Settings = { { "text", "test" }, { "textSize", 0.2f, 0.1f, 0.4f } },
        },
        new(SoundEmitter)
        {
            Connectors = Input, DefaultInput = true, Interaction = Placed | HasSettings | Sounds, Documentation = Doc.SoundEmitter,
            Settings =
            {
                { "url", "AmbientAudio/Nature/pvo_amb_forest" }, { "volume", 1f, 0, 1 }, { "pitch", 1f, 0.5f, 2 }, { "loop", true }, { "range", 1, 0, 2 }, { "mute", false },
            },
        },
        new(GlobalSoundEmitter)
        {
            Interaction = Selectable | CanRotateY | HasSettings | GlobalSounds, IsUnique = true, Documentation = Doc.GlobalSoundEmitter,
            Settings = { { "url", "AmbientAudio/Music/pvo_mus_meadow" }, { "volume", 0.5f, 0, 1 }, { "pitch", 1f, 0.5f, 2 } },
        },
        new(Fire)
        {
            // Colour and intensity.
            Connectors = Input, DefaultInput = true, Interaction = Switched, Documentation = Doc.Fire,
            Settings = { { "C", new[] { 1, 0.784314f, 0.509804f }, 0, 1 }, { "I", 5f, 1, 20 } },
        },
        new(Smoke)
        {
            Connectors = Input, DefaultInput = true, Interaction = Switched, Documentation = Doc.Smoke,
            Settings = { { "color", new[] { 0.5f, 0.5f, 0.5f, 0.25f }, 0, 1 }, { "length", 6f, 1, 12 }, { "wind", 0f, 0, 0.6f } },
        },
        new(Explosives) { Connectors = Input, DefaultInput = false, Interaction = Placed | CanResetLogic, Documentation = Doc.Explosives },
    ];

    /// <summary>
    /// A change of these settings affects PointLight and LightPreset alike. The default intensity
    /// is also its minimum, 1.
    /// </summary>
    static ObjectKind Lamp(WorldObjectType type, InteractionFlags interaction) => new(type)
    {
        Connectors = Input, DefaultInput = true, Interaction = interaction, Documentation = Doc.PointLight,
        Settings = { { "color", new[] { 1, 0.8f, 0.5f }, 0, 1 }, { "intensity", 1f, 1, 20 }, { "range", 8f, 1, 10 }, { "halo", 1, 1, 3 }, { "hide", false } },
    };
}
