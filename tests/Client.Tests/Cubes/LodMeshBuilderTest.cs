/*
 * Checks the simplified shape that stands for a model far away, and that its mesh is freed along
 * with the detailed one.
 */
using Pavuro.Cubes;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Cubes;

public class LodMeshBuilderTest
{
    [Fact]
    public void FarShape_ShapedCubes_HasFullCornersAndPaintedPlates()
    {
        var near = new CellGrid();
        near.Set(4, 4, 4, CubeShapes.Taper(1, 4, 2));
        // Thin boxes that fill a whole side are dropped and only color that side of the cube: 7
        // the back, 8 the left. Box 9 touches just a small patch of the front, which keeps
        // material 1.
        near.Set(4, 4, 5, CubeShapes.Box(7, 0, 0, 0, 4, 4, 1));
        near.Set(3, 4, 4, CubeShapes.Box(8, 3, 0, 0, 4, 4, 4));
        near.Set(4, 4, 3, CubeShapes.Box(9, 1, 1, 3, 2, 2, 4));
        var far = LodMeshBuilder.Of(near);
        Assert.Equal(1, far.Count);
        var cube = far[4, 4, 4];
        Assert.True(cube.IsFull);
        Assert.Equal([1, 1, 1, 7, 8, 1], [.. Enum.GetValues<Face>().Select(face => (int)cube[face])]);
    }

    /// <summary>Models are created and removed all the time, as they come into view.</summary>
    [Fact]
    public void SmallModel_MeshDestroyed_FreesLodMesh()
    {
        var mesh = CellMeshes.Create("Hat", new Dictionary<IntVector, CubeCell> { [default] = new(1) }, 0.1f);
        var far = mesh.LodMesh!;
        mesh.Destroy();
        Assert.True(far.IsDestroyed);
    }
}
