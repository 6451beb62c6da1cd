namespace Pavuro.Engine;

/// <summary>
/// Draws quadrangles that are made anew for each camera: particles, lines, trails. World positions; the first material is used.
/// </summary>
public abstract class DynamicRenderer : Renderer
{
    /// <summary>Called while the camera draws, if <see cref="Renderer.Bounds"/> are in view.</summary>
    protected internal abstract void Fill(Camera camera, QuadBuffer quads);
}
