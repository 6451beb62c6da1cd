namespace Pavuro.Model;

/// <summary>What happened to a cube of a prototype.</summary>
public enum CubeAction : byte
{
    Deleted,
    /// <summary>A corner is being dragged: never sent.</summary>
    CornersChanged,
    Added,
    FaceChanged,
    CornersChangedDone,
}
