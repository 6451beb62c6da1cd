using Pavuro.Cubes;

namespace Pavuro.Client.Editor;

/// <summary>Plays the sounds of the editor's tools, if available.</summary>
public static class AudioEventHandler
{
    static PerSession Present => SessionState.Get<PerSession>();

    public static void Init(AudioBuild? build) => Present.Build = build;

    /// <summary>Call this once a frame, after the tools were updated.</summary>
    public static void Update()
    {
        foreach (var moved in Present.Moved)
            Present.Build.OrNull()?.Translate(moved.MoveValue, moved.MoveToGridPos, moved.WorldPos);
        Present.Moved.Clear();
    }

    public static void AddTranslateSoundData(float moveValue, bool toGrid, Vector3 worldPosition) =>
        Present.Moved.Add(new(moveValue, toGrid, worldPosition));

    /// <summary>Plays the sound of an edit in a cube model.</summary>
    public static void PlaySound(AudioActions action, IntVector cell, SceneObject model)
    {
        if (Present.Build.OrNull() is not { } build)
            return;
        var position = GridPoints.LocalToWorld(model, cell);
        switch (action)
        {
            case AudioActions.CubeAdded:
                build.CubeAdded(position);
                break;
            case AudioActions.CubeRemoved:
                build.CubeRemoved(position);
                break;
            case AudioActions.FaceMoved:
                build.FaceMoved(position);
                break;
            case AudioActions.EdgeMoved:
                build.EdgeMoved(position);
                break;
            case AudioActions.VertexMoved:
                build.VertexMoved(position);
                break;
            case AudioActions.CubePainted:
                build.CubePainted(position);
                break;
        }
    }

    /// <summary>Plays a sound while a builder drags a link.</summary>
    public static void PlaySound(WireSound sound, Vector3 position)
    {
        if (Present.Build.OrNull() is { } build)
            build.PlayClip(position, sound switch
            {
                WireSound.Plugged => build.VertexMovedClip,
                WireSound.Linked => build.TranslateGridClip,
                _ => build.TranslateNotGridClip,
            }, 1, 1);
    }

    sealed class PerSession
    {
        public readonly List<TranslateSoundData> Moved = [];
        public AudioBuild? Build;
    }
}

/// <summary>Actions on cubes that have a sound.</summary>
public enum AudioActions
{
    CubeAdded = 0,
    CubeRemoved = 1,
    FaceMoved = 2,
    EdgeMoved = 3,
    VertexMoved = 4,
    CubePainted = 5,
}

/// <summary>The sounds of dragging a link.</summary>
public enum WireSound
{
    /// <summary>The link snaps to a connector.</summary>
    Plugged,

    /// <summary>The link is created.</summary>
    Linked,

    /// <summary>The link was canceled.</summary>
    Back,
}

/// <summary>An object that a builder has moved in this frame.</summary>
/// <param name="MoveValue">The distance.</param>
/// <param name="MoveToGridPos">Whether it snapped to the grid.</param>
public readonly record struct TranslateSoundData(float MoveValue, bool MoveToGridPos, Vector3 WorldPos);
