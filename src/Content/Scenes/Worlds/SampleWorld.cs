using System.IO.Compression;
using Pavuro.Cubes;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>The world that new players start in, loaded from its file without a server.</summary>
public static class SampleWorld
{
    /// <summary>Looks over the tree house and the village to the peak and the lighthouse. Used for screenshots and benchmarks.</summary>
    public static readonly (Vector3 Position, float Pitch, float Yaw) BestView = (new(-86, 47, -132), 16, 35);

    public static PavuroDataPackage Read()
    {
        using var content = new MemoryStream();
        using (var file = new BrotliStream(File.OpenRead(Path.Combine(Assets.Folder, "worlds", "sample.world")),
            CompressionMode.Decompress))
            file.CopyTo(content);
        return PavuroDataPackage.Read(new BytePacker(content.GetBuffer(), 0, (int)content.Length), false);
    }

    /// <summary>Adds all cube models to a world. Moving objects stay at their start position.</summary>
    public static List<OfflineCubeModel> Show(PavuroDataPackage package, OfflineCubeWorld world)
    {
        var prototypes = package.Prototypes.Values.ToDictionary(prototype => prototype.ID, prototype =>
            new RuntimePrototypeCubeModel(world.Inventory, prototype.ID, 0, prototype.Scale,
                QBPrototype.GetPrototypeData(prototype.Cubes)));
        var models = new List<OfflineCubeModel>();
        foreach (var worldObject in package.WorldObjects.Values)
            if (worldObject.Data!.TryGetValue(QBPrototype.IdKey, out object? id))
            {
                var model = world.Show(prototypes[(int)id!], worldObject.Id);
                model.SceneObject.Transform.SetPose(PlaceOf(worldObject), worldObject.Rotation);
                models.Add(model);
            }
        world.Inventory.LateUpdate();
        return models;

        // None of the groups is rotated.
        Vector3 PlaceOf(QBWorldObject worldObject) =>
            worldObject.Position + (package.WorldObjects.TryGetValue(worldObject.GroupId, out var group) ? PlaceOf(group) : default);
    }
}
