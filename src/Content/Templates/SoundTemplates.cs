/*
 * Supplies the sounds of the build tools and the list of ambient sounds and music for worlds.
 * Build fills an AudioBuild with clips it gets through Assets.Sound, while Streamed loads nothing
 * and only lists paths, each with a title and a group.
 */
using Pavuro.Client.Editor;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>What is heard of the game itself, and the sounds that builders can put into their worlds.</summary>
public static class SoundTemplates
{
    /// <summary>
    /// Groups for the streamed list. They cannot be read from the path: Cave, Fire, Lava and
    /// Machines lie under AmbientAudio/Nature but belong to Places.
    /// </summary>
    const string Nature = "Nature", Places = "Places", Music = "Music";

    /// <summary>
    /// One clip for each kind of edit, with separate ones for moves on and off the grid.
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

    /// <summary>The server has them under these names.</summary>
    public static StreamedAudioClipList Streamed() => new()
    {
        URLS =
        [
            new("AmbientAudio/Nature/pvo_amb_forest", "Forest", Nature),
            new("AmbientAudio/Nature/pvo_amb_night", "Night", Nature),
            new("AmbientAudio/Nature/pvo_amb_wind", "Wind", Nature),
            new("AmbientAudio/Nature/pvo_amb_rain", "Rain", Nature),
            new("AmbientAudio/Nature/pvo_amb_stream", "Stream", Nature),
            new("AmbientAudio/Nature/pvo_amb_waves", "Waves", Nature),
            new("AmbientAudio/Nature/pvo_amb_cave", "Cave", Places),
            new("AmbientAudio/Nature/pvo_amb_fire", "Fire", Places),
            new("AmbientAudio/Nature/pvo_amb_lava", "Lava", Places),
            new("AmbientAudio/Nature/pvo_amb_machines", "Machines", Places),
            new("AmbientAudio/Music/pvo_mus_meadow", "Meadow", Music),
            new("AmbientAudio/Music/pvo_mus_ruins", "Ruins", Music),
        ],
    };
}
