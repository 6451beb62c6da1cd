/*
 * Builds bodies out of stock cubes for scenes without a server. Stand copies the avatar template,
 * and Dress then shows a cube model for each body part in the given world and attaches it. Models
 * are built on first use and kept by part name, so later bodies share them while having instances
 * of their own.
 */
using Pavuro.Client.Avatars;
using Pavuro.Cubes;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>Gives skeletons the default body when there is no server to send one.</summary>
public sealed class OfflineBodies(OfflineCubeWorld world)
{
    readonly Dictionary<string, RuntimePrototypeCubeModel> models = [];
    /// <summary>
    /// Raised before use, so the first part gets 1001. The world refuses duplicate ids, so other
    /// objects in it must not use the numbers from there on.
    /// </summary>
    int lastId = 1000;

    /// <summary>Creates a body below an avatar, or on its own.</summary>
    public QBBodyObject Stand(SceneObject? avatar = null)
    {
        var body = AvatarTemplates.Body().Object.Copy(avatar).Get<QBBodyObject>()!;
        Dress(body);
        return body;
    }

    void Dress(QBBodyObject body)
    {
        var filters = new List<MeshFilter>();
        foreach (var part in ObjectKinds.Of(BlueprintType.Body).Parts)
        {
            if (!models.TryGetValue(part.Name, out var model))
                model = models[part.Name] = Build(part.Name);
            var shown = world.Show(model, ++lastId);
            foreach (var (_, chunk) in shown.ChunkInstances)
            {
                chunk.Collider.Enabled = false;
                filters.Add(chunk.Filter);
            }
            body.BodyData.Attach(part.Name, shown.SceneObject);
        }
        body.AvatarBlinker.MeshFilters = [.. filters];
        body.AvatarBlinker.EnableBlinking();
    }

    RuntimePrototypeCubeModel Build(string part)
    {
        var model = new RuntimePrototypeCubeModel(world.Inventory) { Scale = StockBody.CubeSize };
        foreach (var (cell, cube) in StockBody.CubesOf(part))
            model.AddCubeNetworkUpdate(cell, cube, MeshGeneratePriority.None);
        // The cubes were added with priority None, so the mesh is built here, once for all of
        // them.
        model.RebuildPrototypeMesh();
        return model;
    }
}
