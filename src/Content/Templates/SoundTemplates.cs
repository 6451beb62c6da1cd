using Pavuro.Client.Editor;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>What is heard of the game itself, and the sounds that builders can put into their worlds.</summary>
public static class SoundTemplates
{
    const string nature = "Nature", places = "Places", music = "Music";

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
            new("AmbientAudio/Nature/pvo_amb_forest", "Forest", nature),
            new("AmbientAudio/Nature/pvo_amb_night", "Night", nature),
            new("AmbientAudio/Nature/pvo_amb_wind", "Wind", nature),
            new("AmbientAudio/Nature/pvo_amb_rain", "Rain", nature),
            new("AmbientAudio/Nature/pvo_amb_stream", "Stream", nature),
            new("AmbientAudio/Nature/pvo_amb_waves", "Waves", nature),
            new("AmbientAudio/Nature/pvo_amb_cave", "Cave", places),
            new("AmbientAudio/Nature/pvo_amb_fire", "Fire", places),
            new("AmbientAudio/Nature/pvo_amb_lava", "Lava", places),
            new("AmbientAudio/Nature/pvo_amb_machines", "Machines", places),
            new("AmbientAudio/Music/pvo_mus_meadow", "Meadow", music),
            new("AmbientAudio/Music/pvo_mus_ruins", "Ruins", music),
        ],
    };
}
