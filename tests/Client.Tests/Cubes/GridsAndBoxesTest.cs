/*
 * Checks helpers for cube models with small cases computed by hand: snapping positions to chunks
 * and grid points, box and outline meshes, switching layers for a selection, and the places of
 * materials in the texture atlas. The tests don't depend on each other.
 */
using System.Numerics;
using Pavuro.Client.World;
using Pavuro.Cubes;
using Pavuro.Engine;
using Pavuro.Foundation;

namespace Pavuro.Client.Tests.Cubes;

public class GridsAndBoxesTest : CubeTest
{
    [Fact]
    public void Grid_AnyPosition_SnapsToOwnPoints()
    {
        // Chunks are centered, so chunk 0 holds -16 to 15, and 16 is already in chunk 1.
        Assert.Equal(new(0, 0, 1), GridPoints.CubePosToChunk(new(15, -16, 16), 32));
        Assert.Equal(new(-1, 1, 2), GridPoints.CubePosToChunk(new(-17, 47, 48), 32));
        // Size 1 centers on halves and size 2 on whole numbers, so that the sides meet the grid
        // lines.
        Assert.Equal(new(0.5f, 0.5f, 1.5f), GridPoints.GetClosestGridPoint(new(0.2f, 0.7f, 1.49f), Quaternion.Identity, 1, Vector3.One));
        Assert.Equal(new(0, 1, 1), GridPoints.GetClosestGridPoint(new(0.2f, 0.7f, 1.49f), Quaternion.Identity, 1, new(2)));
        var model = SceneObject.Create("Model");
        // Without floor, halves go to the even number: 2.5 gives 2 and 3.5 gives 4.
        Assert.Equal(new(2, 4, -1), GridPoints.WorldToLocal(model, new(2.5f, 3.5f, -0.6f), floor: false));
        Assert.Equal(new(2, 3, -1), GridPoints.WorldToLocal(model, new(2.5f, 3.5f, -0.6f), floor: true));
    }

    [Fact]
    public void BoxMesh_FacesAndOutline_AreClosedAndThick()
    {
        var mesh = new Mesh();
        BoxMeshes.AddCubeMesh(mesh, BoxMeshes.GetCorners());
        Assert.Equal([0, 3, 2, 2, 1, 0], mesh.Triangles[..6]);
        for (int i = 0; i < mesh.Triangles.Length; i += 3)
        {
            var (a, b, c) = (mesh.Vertices[mesh.Triangles[i]], mesh.Vertices[mesh.Triangles[i + 1]], mesh.Vertices[mesh.Triangles[i + 2]]);
            // The box surrounds the origin, so the sum of the corners points outward, and a
            // triangle wound the wrong way would give a negative product.
            Assert.True(Vector3.Dot(Vector3.Cross(b - a, c - a), a + b + c) > 0);
        }

        var lines = new Mesh();
        BoxMeshes.AddCubeMeshCubeLines(lines, BoxMeshes.GetCorners(), 0.1f);
        // Each of the 12 edges is a box of its own with 24 vertices and 36 indices.
        Assert.Equal((288, 432), (lines.Vertices.Length, lines.Triangles.Length));
        for (int line = 0; line < 12; line++)
        {
            var box = new Mesh { Vertices = lines.Vertices[(line * 24)..(line * 24 + 24)] };
            box.RecalculateBounds();
            float[] size = [box.Bounds.Size.X, box.Bounds.Size.Y, box.Bounds.Size.Z];
            // An edge is longer than the side of the box by its thickness, which fills the
            // corners. Sorting makes its direction irrelevant.
            Assert.Equal([0.1f, 0.1f, 1.1f], size.Order().Select(length => MathF.Round(length, 4)));
        }
    }

    [Fact]
    public void SelectionLayers_LayerWithoutSelectedVariant_StaysUnchanged()
    {
        var parent = SceneObject.Create("Parent");
        var child = SceneObject.Create("Child", parent);
        var hidden = SceneObject.Create("Hidden", child);
        (parent.Layer, child.Layer, hidden.Layer) = (Number(LayerFlags.LogicSelected), Number(LayerFlags.Logic), Number(LayerFlags.Hidden));

        SelectionLayers.SetLayerRecursively(parent.Transform, true);
        Assert.Equal([LayerFlags.LogicSelected, LayerFlags.LogicSelected, LayerFlags.Hidden], Layers());
        SelectionLayers.SetLayerRecursively(parent.Transform, false);
        Assert.Equal([LayerFlags.Logic, LayerFlags.Logic, LayerFlags.Hidden], Layers());

        LayerFlags[] Layers() => [(LayerFlags)(1 << parent.Layer), (LayerFlags)(1 << child.Layer), (LayerFlags)(1 << hidden.Layer)];

        // Objects store a layer as a number, while LayerFlags has one bit for each, so the flag
        // must be a single bit.
        static int Number(LayerFlags layer) => BitOperations.Log2((uint)layer);
    }

    [Fact]
    public void Materials_InAtlas_HaveTheirOwnTiles()
    {
        // In a 512 pixel atlas this is X 65, Y 1 and a size of 62: a tile of 64 without its border
        // of one pixel.
        Assert.Equal(new(0.126953f, 0.001952991f, 0.121094f, 0.121094f), TextureAtlas.UV[26]);
        Assert.Equal(new(0.251953f, 0.501953f, 0.121094f, 0.121094f), TextureAtlas.UV[27]);
        Assert.Equal(new(0.876953f, 0.126953f, 0.121094f, 0.121094f), TextureAtlas.UV[58]);
        Assert.Equal(61, TextureAtlas.UV.Distinct().Count());
    }
}
