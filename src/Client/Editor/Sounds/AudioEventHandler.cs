using Pavuro.Cubes;

namespace Pavuro.Client.Editor;

/// <summary>Through this the editor's tools are heard, wherever the sounds of building are.</summary>
public static class AudioEventHandler
{
    static Kept Present => SessionState.Get<Kept>();

    public static void Init(AudioBuild? build) => Present.Build = build;

    /// <summary>Once a frame, when the tools have done their work.</summary>
    public static void Update()
    {
        foreach (var moved in Present.Moved)
            Present.Build.OrNone()?.Translate(moved.MoveValue, moved.MoveToGridPos, moved.WorldPos);
        Present.Moved.Clear();
    }

    public static void AddTranslateSoundData(float moveValue, bool toGrid, Vector3 worldPosition) =>
        Present.Moved.Add(new(moveValue, toGrid, worldPosition));

    /// <summary>Something has happened to a cell of a cube model.</summary>
    public static void PlaySound(AudioActions action, IntVector cell, SceneObject model)
    {
        if (Present.Build.OrNone() is not { } build)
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

    /// <summary>Something happens to the wire that a builder pulls.</summary>
    public static void PlaySound(WireSound sound, Vector3 position)
    {
        if (Present.Build.OrNone() is { } build)
            build.PlayClip(position, sound switch
            {
                WireSound.Plugged => build.VertexMovedClip,
                WireSound.Linked => build.TranslateGridClip,
                _ => build.TranslateNotGridClip,
            }, 1, 1);
    }

    sealed class Kept
    {
        public readonly List<TranslateSoundData> Moved = [];
        public AudioBuild? Build;
    }
}

/// <summary>What builders do to cubes, as far as it is heard.</summary>
public enum AudioActions
{
    CubeAdded = 0,
    CubeRemoved = 1,
    FaceMoved = 2,
    EdgeMoved = 3,
    VertexMoved = 4,
    CubePainted = 5,
}

/// <summary>What is heard of a wire.</summary>
public enum WireSound
{
    /// <summary>It springs to something that can take it.</summary>
    Plugged,

    /// <summary>It is let go of there.</summary>
    Linked,

    /// <summary>It runs back.</summary>
    Back,
}

/// <summary>An object that a builder has moved in this frame.</summary>
/// <param name="MoveValue">How far it was moved.</param>
/// <param name="MoveToGridPos">It snapped into the grid.</param>
public readonly record struct TranslateSoundData(float MoveValue, bool MoveToGridPos, Vector3 WorldPos);
