namespace Pavuro.Client.Editor;

/// <summary>
/// The link that a builder is dragging. It sags and is visible through walls. When canceled, it retracts. When connected, it stays visible
/// until the server has created the link.
/// </summary>
sealed class Wire
{
    const int PointCount = 17;

    /// <summary>In meters, and relative to the distance from the camera, so that it stays visible.</summary>
    const float Width = 0.1f, MinWidth = 0.0055f;

    /// <summary>Relative to its length.</summary>
    const float Sag = 0.07f;

    const float BackSeconds = 0.14f, StaySeconds = 0.4f;

    static readonly Color edgeColor = "#0B1220B0", pluggedColor = "#8CFF9E";

    readonly LineRenderer edge = CreateLine("WireEdge", WorldMarkers.Lowest + 1), core = CreateLine("Wire", WorldMarkers.Lowest + 2);
    Vector3 from, to;
    Color color;
    bool isPlugged, isHeld;
    float untilGone;

    /// <summary>Call this in every frame in which the link is being dragged.</summary>
    internal void Hold(Vector3 from, Vector3 to, Color color, bool isPlugged)
    {
        (this.from, this.to, this.color, this.isPlugged, isHeld) = (from, to, isPlugged ? pluggedColor : color, isPlugged, true);
        untilGone = isPlugged ? StaySeconds : BackSeconds;
    }

    /// <summary>Call this once a frame, after <see cref="Hold"/>.</summary>
    internal void Update(Camera camera, bool isShown)
    {
        if (!isHeld)
            untilGone -= Time.Delta;
        bool isThere = isShown && untilGone > 0;
        edge.Object.SetActive(isThere);
        core.Object.SetActive(isThere);
        if (isThere)
            Draw(camera.Transform.Position, isPlugged || isHeld ? to : Vector3.Lerp(from, to, untilGone / BackSeconds));
        isHeld = false;
    }

    void Draw(Vector3 eye, Vector3 end)
    {
        float sag = Vector3.Distance(from, end) * Sag;
        for (int i = 0; i < PointCount; i++)
        {
            float along = i / (PointCount - 1f);
            core.Points[i] = Vector3.Lerp(from, end, along) - 4 * along * (1 - along) * sag * Vector3.UnitY;
        }
        edge.Points = core.Points;
        (core.StartColor, core.EndColor, edge.StartColor, edge.EndColor) = (color, color, edgeColor, edgeColor);
        (core.StartWidth, core.EndWidth) = (WidthAt(from), WidthAt(end));
        (edge.StartWidth, edge.EndWidth) = (2 * core.StartWidth, 2 * core.EndWidth);

        float WidthAt(Vector3 place) => MathF.Max(Width, Vector3.Distance(eye, place) * MinWidth);
    }

    static LineRenderer CreateLine(string name, int queue)
    {
        var line = SceneObject.Create(name).Add(new LineRenderer { Points = new Vector3[PointCount],
            SharedMaterial = new("ParticleThroughWalls") { Queue = queue } });
        line.Object.SetActive(false);
        return line;
    }
}
