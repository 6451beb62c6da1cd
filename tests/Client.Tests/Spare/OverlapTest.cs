/*
 * Checks which cubes of a model a sphere touches and how each touched cube is classified. Each
 * test hands cube positions and expected hits to AssertOverlap, which builds a small in-memory
 * Model and queries SphereOverlapTest for one object and for a list. Sphere and cubes are given in
 * model space, so one expectation serves both placements of the model.
 */
using System.Numerics;
using Pavuro.Model;
using Pavuro.Spare;

namespace Pavuro.Client.Tests.Spare;

public class OverlapTest
{
    [Fact]
    public void SphereOverlap_CubeInCenter_IsWithin() => AssertOverlap([new(0, 0, 0)], [new(new(0, 0, 0), OverlapState.Within)]);

    [Fact]
    public void SphereOverlap_NoCubeInside_IsEmpty() => AssertOverlap([new(5, 0, 0)], []);

    /// <summary>
    /// The neighbours decide the state: a cube at (1, 1, 0) turns the plain edge into a corner, and
    /// the cube at z -1 or z 1 decides between left and right. Only the cube at (0, 1, 0) is
    /// reported, not its neighbours.
    /// </summary>
    [Fact]
    public void SphereOverlap_CubeBesideEdge_IsCorner()
    {
        AssertOverlap([new(0, 1, -1), new(0, 1, 0), new(1, 1, 0)], [new(new(0, 1, 0), OverlapState.OnEdgeLeftUp)]);
        AssertOverlap([new(0, 1, -1), new(0, 1, 0)], [new(new(0, 1, 0), OverlapState.OnEdge)]);
        AssertOverlap([new(0, 1, 1), new(0, 1, 0), new(1, 1, 0)], [new(new(0, 1, 0), OverlapState.OnEdgeRightUp)]);
    }

    static void AssertOverlap(IntVector[] cubes, OverlapCubeData[] expected)
    {
        // A model that is rotated, moved and scaled still overlaps a sphere that moves with it.
        var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, 1);
        foreach (var model in new[] { new Model(cubes), new Model(cubes) { Position = new(5, 6, 7), Rotation = turn, Scale = new(2) } })
        {
            // The radius grows with the scale, 0.5 for the plain model and 1 for the doubled one,
            // so it stays 0.5 in model space.
            bool touched = SphereOverlapTest.OverlapWo(new(model), 0.5f * model.Scale.X, model.Position, out var result);
            Assert.Equal(expected.Length > 0, touched);
            // The id is filled in even when nothing was touched.
            Assert.Equal(3, result.WoId);
            Assert.Equal(expected, result.Cubes);
            Assert.Equal(expected.Length > 0 ? 1 : 0, SphereOverlapTest.OverlapTest(0.5f * model.Scale.X, model.Position,
                [new(model)]).Length);
        }
    }

    sealed class Model : QBWorldObject, ICubeModel
    {
        readonly HashSet<IntVector> cells;

        public Model(IntVector[] cubes)
        {
            Id = 3;
            cells = [.. cubes];
            Rotation = Quaternion.Identity;
            Scale = Vector3.One;
        }

        public CubeCell this[IntVector position] => ContainsCube(position) ? new(1) : default;

        public bool ContainsCube(IntVector position) => cells.Contains(position);

        public void AddCubeNetworkUpdate(IntVector position, CubeCell cube) => cells.Add(position);

        public void RemoveCubeNetworkUpdate(IntVector position) => cells.Remove(position);
    }
}
