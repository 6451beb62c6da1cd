namespace Pavuro.Engine;

/// <summary>A scene on its way; poll it. The objects come to life in the frame after the request.</summary>
public sealed class SceneLoad
{
    public float Progress { get; internal set; }

    public bool IsDone => Progress >= 1;

    public Scene? Scene { get; internal set; }
}
