namespace Pavuro.Foundation;

/// <summary>Makes its meshes flash. Derived classes add a <see cref="Blinker"/> with its own color for each reason.</summary>
public abstract class BlinkerBase : Component
{
    /// <summary>The time when the last flash ends.</summary>
    float lastEnd;

    /// <summary>The material from which derived classes create their blinkers.</summary>
    public Material BlinkMaterial { get; set; } = null!;

    /// <summary>The number of the layer on which flashes are drawn.</summary>
    public int Layer { get; set; }

    public bool Visible { get; set; }

    /// <summary>The opacity of the object itself, from 0 to 1. Flashes are never more visible than the object.</summary>
    public float Opacity { get; set; } = 1;

    public MeshFilter[] MeshFilters
    {
        get;
        set
        {
            field = value;
            if (BlinkMaterial.OrNull() is { } material)
                foreach (var filter in value)
                    if (filter.OrNull()?.Mesh.OrNull() is { } mesh)
                        Graphics.Prepare(mesh, material);
        }
    } = [];

    protected Dictionary<BlinkType, Blinker> Blinkers { get; } = [];

    /// <summary>The only camera that shows the flashes; null for all cameras.</summary>
    protected Camera? TargetCamera { get; set; }

    public void StartBlinking(BlinkType type, float seconds)
    {
        Blinkers[type].Start(seconds);
        lastEnd = MathF.Max(lastEnd, Time.Now + seconds);
    }

    public void StopBlinking(BlinkType type) => Blinkers[type].Stop();

    /// <summary>Draws this frame's flashes. Derived classes call it after everything has moved.</summary>
    public void DoBlinking()
    {
        if (!Visible || Opacity <= 0 || Time.Now >= lastEnd)
            return;
        foreach (var blinker in Blinkers.Values)
        {
            if (blinker.IsExpired)
                continue;
            BeforeDraw();
            foreach (var filter in MeshFilters)
                if (filter != null && filter.Object.IsActive && filter.Mesh.OrNull() is { } mesh)
                    blinker.Draw(mesh, filter.Transform, TargetCamera, Layer, Opacity);
        }
    }

    protected override void OnCreate()
    {
        TargetCamera = Camera.Main;
        if (BlinkMaterial.OrNull() is { } material)
            Graphics.Prepare(Shapes.Cube, material);
    }

    protected override void OnDestroy()
    {
        foreach (var blinker in Blinkers.Values)
            blinker.DestroyBlinkerMaterial();
    }

    protected virtual void BeforeDraw() { }
}
