/*
 * Checks how Cube reshapes, extrudes, rotates and picks parts of a single cube, and how
 * CubeDragging turns pointer movement into such changes. Corners lie between -0.5 and 0.5 around
 * the center of the cell. The tests that move a part take a full cube with a selected face or
 * edge, then compare the reported CubeOutOfBoundState and the corners left in the CubePickingInfo.
 */
using System.Numerics;
using Pavuro.Cubes;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Cubes;

public class CubeShapingTest : CubeTest
{
    [Fact]
    public void PushedFace_ReachesBottom_FlattensThenRemovesCube()
    {
        var pick = Pick(Face.Top);
        var heights = new List<float>();
        var states = new List<CubeOutOfBoundState>();
        for (int i = 0; i < 5; i++)
        {
            var state = CubeOutOfBoundState.NoChange;
            Cube.MoveFace(pick, -0.25f, Vector3.UnitY, ref state);
            heights.Add(pick.Cube!.Corners[0].Y);
            states.Add(state);
        }

        // The top starts at 0.5. The fourth push flattens the cube onto its bottom at -0.5, and
        // only the fifth, which has no room left, asks for removal and leaves the corners alone.
        Assert.Equal([0.25f, 0, -0.25f, -0.5f, -0.5f], heights);
        Assert.Equal([0, 0, 0, 0, CubeOutOfBoundState.OutOfBoundsRemove], states);
    }

    [Theory]
    [InlineData(Edge.None, false, CubeOutOfBoundState.OutOfBoundsAdd)]
    [InlineData(Edge.Left, false, CubeOutOfBoundState.OutOfBoundsAddEdge)]
    [InlineData(Edge.Left, true, CubeOutOfBoundState.OutOfBoundsAddVertex)]
    public void PulledFace_LeavesCell_RequestsNextCube(Edge edge, bool corner, CubeOutOfBoundState expected)
    {
        foreach (bool flat in (bool[])[true, false])
        {
            var pick = Pick(Face.Right, edge);
            // Only flat faces can be extruded at an edge. Here, another corner of the face is inside the cell.
            if (!flat)
                pick.Cube = new([20, 95, 124, 24, 4, 104, 100, 0], Cube.CreateMaterialArray(1));
            // The moves work on pick.Cube, so the comparison needs a copy from before.
            var before = pick.Cube!.Clone();
            var state = CubeOutOfBoundState.NoChange;
            if (edge == Edge.None)
                Cube.MoveFace(pick, 0.25f, Vector3.UnitX, ref state);
            else if (corner)
                Cube.MoveVertex(pick, 0.25f, Vector3.UnitX, false, true, ref state);
            else
                Cube.MoveEdge(pick, 0.25f, Vector3.UnitX, ref state);

            // The right face already lies on the cell's border at 0.5, so a pull by 0.25 leaves
            // this cube as it is. The state asks the caller for a neighbor instead, by face, edge
            // or corner.
            if (flat)
                Assert.Equal((expected, before), (state, pick.Cube));
            else if (edge != Edge.None)
                Assert.Equal((CubeOutOfBoundState.NoChange, before), (state, pick.Cube));
        }
    }

    [Fact]
    public void EdgeOrCorner_Dragged_StaysInCellAndOutsideCube()
    {
        var pick = Pick(Face.Top, Edge.Front);
        var state = CubeOutOfBoundState.NoChange;
        Cube.MoveVertex(pick, -0.5f, Vector3.UnitY, false, true, ref state);
        Assert.Equal((CubeOutOfBoundState.WithinBounds, 0.5f, 0f), (state, pick.Cube!.Corners[0].Y, pick.Cube.Corners[1].Y));
        // Corner 1 belongs to the top, front and right faces. Lowering it removes all three flags,
        // although front and right still lie flat on the border.
        Assert.Equal(FaceFlags.Bottom | FaceFlags.Back | FaceFlags.Left, pick.Cube.UnIndentedSides);

        // The bottom corner would pass the lowered one.
        var below = new CubePickingInfo { Cube = pick.Cube.Clone(), PickedFace = Face.Bottom };
        var before = below.Cube!.Clone();
        // A negative amount along the downward axis moves the bottom up by 1, from -0.5 to 0.5 and
        // past the corner at 0. The move is refused as a whole, not cut short.
        Cube.MoveFace(below, -1, -Vector3.UnitY, ref state);
        Assert.Equal(before, below.Cube);
    }

    [Fact]
    public void ExtrudedFace_PushedBack_KeepsOutline()
    {
        for (var face = Face.Top; face <= Face.Right; face++)
            Assert.Equal(CubeBase.IdentityCorners, Cube.GetCorners(new Cube(new CubeCell(1)), face));

        var cube = new Cube([15, 115, 119, 19, 4, 104, 100, 0], Cube.CreateMaterialArray(1));
        var next = Cube.GetCorners(cube, Face.Right);
        // The new cube takes over the outline of the right face, whose upper corners are at 0.25,
        // and not the full height of the cell.
        Assert.Equal([0.25f, 0.25f, 0.25f, 0.25f, -0.5f, -0.5f, -0.5f, -0.5f], next.Select(corner => corner.Y));
        Cube.UnIndentFace(cube, Face.Top);
        Assert.Equal(new CubeCell(1), cube.ToCell());
    }

    [Fact]
    public void CubeCorners_AnyFace_CanBeRotatedToTop()
    {
        var roof = new Cube([15, 115, 119, 19, 4, 104, 100, 0], Cube.CreateMaterialArray(1));
        for (var face = Face.Top; face <= Face.Right; face++)
        {
            // Rotations leave small float errors; rounding allows an exact comparison.
            Assert.Equal(Cube.GetFaceAxis(face), Vector3.Round(Vector3.Transform(Vector3.UnitY, Cube.GetFromTopRotation(face))));
            var turned = Cube.RotateFaceToTop(new(new CubeCell(1)), face);
            // Corners keep their index while they turn: those listed for the face now sit where a
            // full cube has its top corners, in the same order.
            Assert.Equal(Cube.GetFace(CubeBase.IdentityCorners, Face.Top), Cube.GetFace(turned, face));

            // Half of the cell: the front half when the face is on top.
            var half = Cube.GetCorners([new(0, 0), new(0, 0.5f), new(1, 0.5f), new(1, 0)], face);
            Assert.True(Cube.IsLegal(half) && Cube.IsCornersValid(half));
            // The front is at negative Z. The margin lets corners on the middle plane pass despite
            // rounding.
            Assert.All(half, corner => Assert.True(Vector3.Transform(corner, Cube.GetToTopRotation(face)).Z < 0.01f));
            Assert.Equal(CubeBase.IdentityCorners, Cube.GetCorners([new(0, 0), new(0, 1), new(1, 1), new(1, 0)], face));
        }
        // With the front turned up, the roof's lowered top faces back, so its 0.25 is the largest
        // Z. Turned the other way, the bottom would give 0.5.
        Assert.Equal(0.25f, Cube.RotateFaceToTop(roof, Face.Front).Max(corner => corner.Z));
    }

    [Fact]
    public void FaceShapes_UnevenCollapsedOrRotated_AreRecognized()
    {
        // A copy, because the test moves corners and IdentityCorners is shared.
        var corners = CubeBase.IdentityCorners.ToArray();
        Assert.True(Cube.IsCornersValid(corners));
        // One lowered corner makes the top uneven, which fails IsFaceValid but is still legal for
        // a cube.
        corners[2].Y = 0;
        Assert.False(Cube.IsFaceValid(Cube.GetFace(corners, Face.Top), Face.Top));
        Assert.False(Cube.IsFaceCollapsed(Cube.GetFace(corners, Face.Top)));
        Assert.True(Cube.IsLegal(corners));
        // Two corners at one point are enough for the face to count as collapsed.
        corners[2] = corners[1];
        Assert.True(Cube.IsFaceCollapsed(Cube.GetFace(corners, Face.Top)));
        Assert.False(Cube.IsFaceValid(Cube.GetFace(CubeBase.IdentityCorners, Face.Top), Face.Bottom));
    }

    [Theory]
    [InlineData(0.3f, 0.5f, -0.45f, Edge.Front)]
    [InlineData(0.3f, 0.5f, 0.4f, Edge.Back)]
    [InlineData(-0.4f, 0.5f, 0.1f, Edge.Left)]
    [InlineData(0.4f, 0.5f, 0.1f, Edge.Right)]
    [InlineData(3f, 0.5f, 4f, Edge.None)]
    public void EdgePicking_PointerNearEnd_PicksCorner(float x, float y, float z, Edge expected)
    {
        var model = SceneObject.Create("Model");
        model.Transform.SetPose(new(5, 6, 7), Rotations.FromAngles(20, 30, 0));
        var point = model.Transform.ToWorld(new Vector3(x, y, z) + new Vector3(1, 0, 0));
        var cube = new Cube(new CubeCell(1));

        // The border nearest to the pointer wins: in the first case the front is 0.05 away and the
        // right side 0.2.
        Assert.Equal(expected, Cube.GetEdge(model, cube, Face.Top, point, new(1, 0, 0)));

        // Within its cell the point is at X 0.4, close to the right end of the front edge, so only
        // the second corner is held.
        var pick = new CubePickingInfo { Cube = cube, PickedFace = Face.Top, PickedEdge = Edge.Front,
            Point = model.Transform.ToWorld(new(1.4f, 0.5f, -0.5f)), ILocalPos = new(1, 0, 0) };
        CubeDragging.HoldNearEnds(pick, model);
        Assert.Equal((false, true), (pick.PickedEdgeIndex0, pick.PickedEdgeIndex1));
    }

    [Fact]
    public void Drag_PointerMovesAlongAxis_CountsWholeSteps()
    {
        var world = new Content.OfflineCubeWorld();
        var prototype = new RuntimePrototypeCubeModel(world.Inventory);
        prototype.AddCube(default, new(new CubeCell(1)));
        var model = world.Show(prototype, 1);
        var camera = SceneObject.Create("Camera").Add<Camera>();
        camera.Transform.Position = new(0, 0, -5);
        var pick = new CubePickingInfo { Cube = prototype.GetCube(default), PickedFace = Face.Top, Point = new(0, 0.5f, -0.5f) };
        // The screen length of one unit at the depth of the picked point, so that the drags below
        // can be given in cube units.
        float pixels = (camera.WorldToScreen(new(0, 1.5f, -0.5f)) - camera.WorldToScreen(new(0, 0.5f, -0.5f))).Length();
        float steps = 0, applied = 0;

        // 0.13 is less than a step of 0.25, so nothing moves yet, but steps keeps it. The 40
        // pixels sideways are across the face's axis and add nothing.
        CubeDragging.MoveEdge(camera, model, pick, new(40, -0.13f * pixels), ref steps, ref applied, out bool moved, false, false, out _);
        Assert.False(moved);
        var state = CubeDragging.MoveEdge(camera, model, pick, new(0, -0.13f * pixels), ref steps, ref applied, out moved, false,
            false, out var change);

        Assert.Equal((true, CubeOutOfBoundState.WithinBounds, EditCubeChange.FaceMoved), (moved, state, change));
        Assert.Equal((-0.25f, 0.25f), (applied, pick.Cube!.Corners[0].Y));
        // Both drags add up to -0.26: one step of -0.25 is applied and -0.01 remains for the next
        // call.
        Assert.Equal(-0.01f, steps, 0.001f);
    }

    static CubePickingInfo Pick(Face face, Edge edge = Edge.None) =>
        new() { Cube = new(new CubeCell(1)), PickedFace = face, PickedEdge = edge };
}
