namespace Pavuro.Engine;

/// <summary>Which mesh the renderer on the same object draws.</summary>
public sealed class MeshFilter : Component
{
    [Setting] Mesh? mesh;

    public Mesh? Mesh
    {
        get => mesh;
        set
        {
            mesh = value;
            Object?.Get<MeshRenderer>()?.Refresh();
        }
    }

    protected internal override void OnCreate() => Get<MeshRenderer>()?.Refresh();
}
