namespace Pavuro.Client.Editor;

/// <summary>Small images that face the camera and are visible through walls. They must be added again in each frame.</summary>
sealed class WorldMarkers : DynamicRenderer
{
    /// <summary>Render queues of the elements that are visible through walls: glows, links and rings, from bottom to top.</summary>
    internal const int Lowest = 3100, Highest = Lowest + 3;

    readonly List<(Vector3 Place, float Size, Color Color)> marks = [];

    public override Bounds Bounds
    {
        get
        {
            var bounds = new Bounds(marks is [var first, ..] ? first.Place : Transform.Position, default);
            foreach (var (place, size, _) in marks)
                bounds.Encapsulate(new Bounds(place, new(size * 2)));
            return bounds;
        }
    }

    /// <param name="texture">The name of an effect texture.</param>
    /// <param name="queue">Higher values are drawn above lower ones.</param>
    internal static WorldMarkers Create(string texture, int queue) => SceneObject.Create("Marks").Add(new WorldMarkers
    {
        SharedMaterial = new("ParticleThroughWalls") { MainTexture = Assets.Texture("effects/" + texture), Queue = queue },
    });

    internal void Clear() => marks.Clear();

    internal void Add(Vector3 place, float size, Color color) => marks.Add((place, size, color));

    protected override void Fill(Camera camera, QuadBuffer quads)
    {
        if (marks.Count == 0)
            return;
        var corners = quads.Add(marks.Count);
        var (right, up) = (camera.Transform.DirectionToWorld(Vector3.UnitX) / 2, camera.Transform.DirectionToWorld(Vector3.UnitY) / 2);
        for (int i = 0; i < marks.Count; i++)
        {
            var (place, size, color) = marks[i];
            var quad = corners.Slice(i * 4, 4);
            quad[0] = new(place - size * (right + up), new(0, 0), color.ToBytes());
            quad[1] = new(place + size * (right - up), new(1, 0), color.ToBytes());
            quad[2] = new(place + size * (right + up), new(1, 1), color.ToBytes());
            quad[3] = new(place + size * (up - right), new(0, 1), color.ToBytes());
        }
    }
}
