/*
 * Checks that objects sharing a material are merged into one mesh per material without looking
 * different. The local Add function builds cubes and registers them with
 * StaticBatchingUtilityWrapper, and Combine then creates the batches below a root object.
 * Registration has to come before Combine, which switches off the source renderers.
 */
using System.Numerics;
using Pavuro.Engine;
using Pavuro.Spare;

namespace Pavuro.Client.Tests.Spare;

public sealed class StaticBatchingTest
{
    [Fact]
    public void StaticBatching_SameMaterial_CombinesMeshesWithoutVisibleChange()
    {
        // The root is moved and scaled, so the batches keep their place in the world only if its
        // transform is compensated.
        var (root, stone, wood) = (SceneObject.Create("Ground"), new Material("Stone"), new Material("Wood"));
        (root.Transform.Position, root.Transform.LocalScale) = (new(10, 0, 0), new(2));
        MeshRenderer[] things =
        [
            Add(stone, default, Vector3.One), Add(wood, new(3, 0, 0), Vector3.One), Add(stone, new(5, 1, 0), new(-2, 1, 1)),
        ];

        StaticBatchingUtilityWrapper.Combine(root);

        Assert.All(things, thing => Assert.False(thing.Enabled));
        var batches = root.GetAllBelow<MeshRenderer>();
        Assert.Equal([stone, wood], batches.Select(batch => batch.SharedMaterial));
        // The first cube spans -0.5 to 0.5 on each axis. The other stone cube is 2 wide around x 5
        // and 1 high around y 1, which extends the box to x 6 and y 1.5.
        Assert.Equal((new Vector3(-0.5f, -0.5f, -0.5f), new Vector3(6, 1.5f, 0.5f)), (batches[0].Bounds.Min, batches[0].Bounds.Max));
        // Mirrored objects must still show their outside.
        var mesh = batches[0].Get<MeshFilter>()!.Mesh!;
        // A negative scale reverses the winding of triangles, so the face direction computed from
        // the corners must still agree with the stored normal.
        for (int i = 0; i < mesh.Triangles.Length; i += 3)
        {
            var (a, b, c) = (mesh.Triangles[i], mesh.Triangles[i + 1], mesh.Triangles[i + 2]);
            var front = Vector3.Cross(mesh.Vertices[b] - mesh.Vertices[a], mesh.Vertices[c] - mesh.Vertices[a]);
            Assert.True(Vector3.Dot(front, mesh.Normals[a]) > 0);
        }
        root.Destroy();
        // The things are not children of the root, so destroying the root leaves them behind.
        foreach (var thing in things)
            thing.Object.Destroy();
        Loop.Frame(0);

        static MeshRenderer Add(Material material, Vector3 position, Vector3 scale)
        {
            var thing = SceneObject.Create("Thing");
            (thing.Transform.Position, thing.Transform.LocalScale) = (position, scale);
            thing.Add(new MeshFilter { Mesh = Shapes.Cube });
            var renderer = thing.Add(new MeshRenderer { SharedMaterial = material });
            StaticBatchingUtilityWrapper.Add(thing);
            return renderer;
        }
    }
}
