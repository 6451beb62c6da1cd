/*
 * Lists the sounds by their paths, in two ways. Build() loads the clips for building at once
 * through Assets.Sound, while Streamed() only describes the ambient sounds and music: a path, a
 * name and a category for each. The sound dialog in SettingsScreens puts that list on its own
 * object.
 */
using Pavuro.Client.Editor;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>The sounds of the game itself, and those that builders can use in their worlds.</summary>
public static class SoundTemplates
{
    /// <summary>
    /// The category of a sound is set by these strings and not by its folder: the cave, fire, lava
    /// and machines lie under Nature but belong to Places. The dialog sizes its tabs for exactly
    /// three categories. Music has eight sounds, which is as many as one page there has slots.
    /// </summary>
    static readonly string nature = TM.N_("Nature"), places = TM.N_("Places"), music = TM.N_("Music");

    /// <summary>
    /// A new object with each call. The paths have to match the names of the assets.
    /// </summary>
    internal static AudioBuild Build() => new()
    {
        CubeAddedClip = Assets.Sound("build/cube-added"),
        CubeRemovedClip = Assets.Sound("build/cube-removed"),
        FaceMovedClip = Assets.Sound("build/face-moved"),
        EdgeMovedClip = Assets.Sound("build/edge-moved"),
        VertexMovedClip = Assets.Sound("build/vertex-moved"),
        CubePaintedClip = Assets.Sound("build/cube-painted"),
        TranslateNotGridClip = Assets.Sound("build/moved-free"),
        TranslateGridClip = Assets.Sound("build/moved-to-grid"),
    };

    /// <summary>The names of the sounds on the server.</summary>
    public static StreamedAudioClipList Streamed() => new()
    {
        URLS =
        [
            new("AmbientAudio/Nature/pvo_amb_forest", TM.N_("Forest"), nature),
            new("AmbientAudio/Nature/pvo_amb_night", TM.N_("Night"), nature),
            new("AmbientAudio/Nature/pvo_amb_wind", TM.N_("Wind"), nature),
            new("AmbientAudio/Nature/pvo_amb_rain", TM.N_("Rain"), nature),
            new("AmbientAudio/Nature/pvo_amb_stream", TM.N_("Stream"), nature),
            new("AmbientAudio/Nature/pvo_amb_waves", TM.N_("Waves"), nature),
            new("AmbientAudio/Nature/pvo_amb_cave", TM.N_("Cave"), places),
            new("AmbientAudio/Nature/pvo_amb_fire", TM.N_("Fire"), places),
            new("AmbientAudio/Nature/pvo_amb_lava", TM.N_("Lava"), places),
            new("AmbientAudio/Nature/pvo_amb_machines", TM.N_("Machines"), places),
            new("AmbientAudio/Music/pvo_mus_island", TM.N_("Island"), music),
            new("AmbientAudio/Music/pvo_mus_arena", TM.N_("Arena"), music),
            new("AmbientAudio/Music/pvo_mus_race", TM.N_("Race"), music),
            new("AmbientAudio/Music/pvo_mus_hunt", TM.N_("Treasure hunt"), music),
            new("AmbientAudio/Music/pvo_mus_garden", TM.N_("Garden"), music),
            new("AmbientAudio/Music/pvo_mus_wardrobe", TM.N_("Wardrobe"), music),
            new("AmbientAudio/Music/pvo_mus_meadow", TM.N_("Meadow"), music),
            new("AmbientAudio/Music/pvo_mus_ruins", TM.N_("Ruins"), music),
        ],
    };
}
