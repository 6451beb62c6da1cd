using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Spare;

/// <summary>Static batching: combines objects that never move and have the same material to one mesh.</summary>
public static class StaticBatchingUtilityWrapper
{
    static List<SceneObject> StaticSceneObjects => SessionState.Get<PerSession>().StaticSceneObjects;

    public static void Add(SceneObject sceneObject)
    {
        StaticSceneObjects.Add(sceneObject);
        // Restarts its components, which stay at their final position.
        sceneObject.SetActive(false);
        sceneObject.SetActive(true);
    }

    /// <summary>Combines the static objects below the terrain, so that they are removed with it.</summary>
    public static void Combine()
    {
        if (QBGameControllerBase.WOCM.GetSingletonWorldObject<QBCubeModelPrototypeTerrain>()?.SceneObject.OrNull() is { } terrain)
            Combine(terrain);
    }

    /// <param name="root">Parent of the batches.</param>
    public static void Combine(SceneObject root)
    {
        var toRoot = root.Transform.WorldToLocal;
        var parts = new List<(Material Material, ShadowMode Shadows, int Layer, Mesh Mesh, Matrix4x4 Place)>();
        foreach (var renderer in StaticSceneObjects.Where(thing => thing != null).SelectMany(thing => thing.GetAllBelow<MeshRenderer>()))
        {
            // Cube models have their own vertex format, and are already batched.
            if (!renderer.Enabled || renderer.Get<MeshFilter>()?.Mesh.OrNull() is not { Vertices.Length: > 0 } mesh
                || renderer.SharedMaterials.Length < mesh.PartCount || renderer.SharedMaterials.Any(material => material == null))
                continue;
            var place = renderer.Transform.LocalToWorld * toRoot;
            for (int part = 0; part < mesh.PartCount; part++)
                parts.Add((renderer.SharedMaterials[part]!, renderer.Shadows, renderer.Object.Layer, PartOf(mesh, part, place), place));
            renderer.Enabled = false;
        }
        StaticSceneObjects.Clear();
        foreach (var batch in parts.GroupBy(part => (part.Material, part.Shadows, part.Layer)))
        {
            var together = SceneObject.Create("Batch", root);
            together.Layer = batch.Key.Layer;
            together.Add(new MeshFilter { Mesh = Shapes.Join([.. batch.Select(part => (part.Mesh, part.Place, Color.White))]) });
            together.Add(new MeshRenderer { SharedMaterial = batch.Key.Material, Shadows = batch.Key.Shadows });
        }
    }

    static Mesh PartOf(Mesh mesh, int part, Matrix4x4 place)
    {
        int[] triangles = [.. mesh.GetTriangles(part)];
        // Mirroring turns triangles inside out.
        if (place.GetDeterminant() < 0)
            Array.Reverse(triangles);
        return new()
        {
            Vertices = mesh.Vertices, Normals = mesh.Normals, TexCoords = mesh.TexCoords, Colors = mesh.Colors, Triangles = triangles,
        };
    }

    sealed class PerSession
    {
        public readonly List<SceneObject> StaticSceneObjects = [];
    }
}
