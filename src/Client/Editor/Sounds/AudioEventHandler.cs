using Pavuro.Cubes;

namespace Pavuro.Client.Editor;

/// <summary>Through this the editor's tools are heard, wherever the sounds of building are.</summary>
public static class AudioEventHandler
{
    static readonly List<TranslateSoundData> translateSoundDatas = [];
    static AudioBuild? audioBuild;

    public static void Init(AudioBuild? build) => audioBuild = build;

    public static void Destroy()
    {
        audioBuild = null;
        translateSoundDatas.Clear();
    }

    /// <summary>Once a frame, when the tools have done their work.</summary>
    public static void Update()
    {
        foreach (var moved in translateSoundDatas)
            audioBuild.OrNone()?.Translate(moved.MoveValue, moved.MoveToGridPos, moved.WorldPos);
        translateSoundDatas.Clear();
    }

    public static void AddTranslateSoundData(float moveValue, bool toGrid, Vector3 worldPosition) =>
        translateSoundDatas.Add(new(moveValue, toGrid, worldPosition));

    /// <summary>Something has happened to a cell of a cube model.</summary>
    public static void PlaySound(AudioActions action, IntVector cell, SceneObject model)
    {
        if (audioBuild.OrNone() is not { } build)
            return;
        var position = SharedCubeFunctions.LocalToWorld(model, cell);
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
}
