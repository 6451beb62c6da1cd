using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Editor;

/// <summary>Marks the picked face and shows which part of it a drag would move: the whole face, an edge or a corner.</summary>
public sealed class FaceCursor
{
    readonly SceneObject sceneObject = SceneObject.Create("Cursor");
    readonly MeshRenderer renderer;
    readonly FaceQuad quad;

    /// <summary>
    /// Texture coordinates of the face's corners, by <see cref="Edge"/>. The picked edge is at v = 0, and its first end at u = 0.
    /// </summary>
    static readonly Vector2[][] texCoords =
    [
        [new(0, 0), new(1, 0), new(1, 1), new(0, 1)],
        [new(0, 0), new(1, 0), new(1, 1), new(0, 1)],
        [new(1, 1), new(0, 1), new(0, 0), new(1, 0)],
        [new(1, 0), new(1, 1), new(0, 1), new(0, 0)],
        [new(0, 1), new(0, 0), new(1, 0), new(1, 1)],
    ];

    public FaceCursor()
    {
        sceneObject.Layer = LayerUtil.GetLayerNumber(LayerFlags.UIItems);
        renderer = sceneObject.Add(new MeshRenderer { Shadows = ShadowMode.Off });
        quad = new(sceneObject);
        sceneObject.SetActive(false);
    }

    public bool IsVisible
    {
        set => sceneObject.SetActive(value);
    }

    public void UpdateCursor(CubePickingInfo pick, SceneObject model)
    {
        var pool = TemplatePool.Instance;
        renderer.SharedMaterial = pick.PickedEdge == Edge.None ? pool.CursorNoneMaterial
            : pick.PickedEdgeIndex0 || pick.PickedEdgeIndex1 ? pool.CursorCornerMaterial
            : pool.CursorMaterial;
        quad.Set(pick, model, size: 1, layer: 1, GetTexCoords(pick.PickedEdge, pick.PickedEdgeIndex1));
    }

    public void Remove()
    {
        quad.Destroy();
        sceneObject.Destroy();
    }

    /// <param name="isMirrored">Whether the edge's second end is picked.</param>
    internal static Vector2[] GetTexCoords(Edge edge, bool isMirrored)
    {
        var coords = texCoords[(int)edge];
        return isMirrored && edge != Edge.None ? [.. coords.Select(coord => new Vector2(1 - coord.X, coord.Y))] : coords;
    }
}

/// <summary>A quad just above a face of a cube, in world space.</summary>
sealed class FaceQuad
{
    /// <summary>Distance from the face in meters. It increases with the distance from the camera to avoid z-fighting.</summary>
    const float Lift = 0.001f, LiftPerMeter = 0.0005f;

    readonly Mesh mesh = new();

    internal FaceQuad(SceneObject sceneObject)
    {
        mesh.Vertices = new Vector3[4];
        mesh.Triangles = [0, 3, 2, 2, 1, 0];
        sceneObject.Add(new MeshFilter { Mesh = mesh });
    }

    internal Vector3[] Corners { get; private set; } = new Vector3[4];

    /// <param name="size">Size relative to the face, from its center.</param>
    /// <param name="layer">Higher layers are drawn above lower ones.</param>
    internal void Set(CubePickingInfo pick, SceneObject model, float size, int layer, Vector2[] texCoords)
    {
        var corners = Cube.GetFaceVerticesWorld(model, pick.Cube!, pick.PickedFace, pick.ILocalPos);
        var middle = (corners[0] + corners[2]) / 2;
        float distance = Vector3.Distance(middle, EditModeObjectPicker.PointerRay.Origin);
        var lift = pick.Normal * ((Lift + LiftPerMeter * distance) * layer);
        foreach (ref var corner in corners.AsSpan())
            corner = middle + (corner - middle) * size + lift;
        Corners = corners;
        mesh.Vertices = corners;
        mesh.TexCoords = texCoords;
        mesh.RecalculateNormals();
        mesh.RecalculateBounds();
    }

    internal void Destroy() => mesh.Destroy();
}
