namespace Pavuro.Foundation;

/// <summary>Lets its meshes flash, in a colour for each reason that the derived class has given a <see cref="Blinker"/>.</summary>
public abstract class BlinkerBase : Component
{
    /// <summary>Nothing flashes from then on.</summary>
    float lastEnd;

    /// <summary>What the derived class makes its blinkers of.</summary>
    public Material BlinkMaterial { get; set; } = null!;

    /// <summary>Number of the layer that the flashes are drawn on.</summary>
    public int LayerMask { get; set; }

    public bool Visible { get; set; }

    /// <summary>Of the thing itself, from 0 to 1: a flash is no more to be seen than what flashes.</summary>
    public float Opacity { get; set; } = 1;

    public MeshFilter[] MeshFilters
    {
        get;
        set
        {
            field = value;
            if (Graphics.IsByProcessor && BlinkMaterial.OrNone() is { } material)
                foreach (var filter in value)
                    if (filter.OrNone()?.Mesh.OrNone() is { } mesh)
                        Graphics.Prepare(mesh, material);
        }
    } = [];

    protected Dictionary<BlinkType, Blinker> Blinkers { get; } = [];

    /// <summary>Who sees it; everybody if none.</summary>
    protected Camera? TargetCamera { get; set; }

    public void StartBlinking(BlinkType type, float seconds)
    {
        Blinkers[type].Start(seconds);
        lastEnd = MathF.Max(lastEnd, Time.Now + seconds);
    }

    public void StopBlinking(BlinkType type) => Blinkers[type].Stop();

    /// <summary>Draws this frame's flashes, when all that flashes is in its place: the derived class sees to it.</summary>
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
                if (filter != null && filter.Object.IsActive && filter.Mesh.OrNone() is { } mesh)
                    blinker.Draw(mesh, filter.Transform, TargetCamera, LayerMask, Opacity);
        }
    }

    protected override void OnCreate()
    {
        TargetCamera = Camera.Main;
        if (BlinkMaterial.OrNone() is { } material)
            Graphics.Prepare(Shapes.Cube, material);
    }

    protected override void OnDestroy()
    {
        foreach (var blinker in Blinkers.Values)
            blinker.DestroyBlinkerMaterial();
    }

    protected virtual void BeforeDraw() { }
}
