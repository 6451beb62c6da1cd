/*
 * Checks that only a limited number of visible avatars keep their skinned mesh, while the others
 * show a stiff mesh instead. Figure builds an avatar with both renderers, the manager collects
 * them, and UpdateController.Update makes it choose. Avatars have to be registered before that
 * update, and removed ones must be left alone by later updates.
 */
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Spare;

namespace Pavuro.Client.Tests.Spare;

public class SkinnedMeshOptimizerTest
{
    [Fact]
    public void SkinnedMeshOptimizer_ManyVisibleAvatars_AnimatesNearest()
    {
        var manager = new SkinnedMeshOptimizeManager();
        // Meters from the player. The two nearest come last.
        var figures = new[] { 10, 20, 30, 40, 50, 60, 1, 2 }.Select(Figure).ToArray();
        foreach (var figure in figures)
            manager.AddOptimizationData(figure);
        // Both renderers need an old frame number, so that the avatar at 60 meters counts as
        // invisible.
        figures[5].SkinnedMesh[0].VisibleFrame = figures[5].Mesh[0].VisibleFrame = -2;

        // The avatars at 10 to 50 fill five places. Then 1 takes the place of 10, and 2 that of
        // 20, which leaves 30, 40, 50, 1 and 2 animated.
        UpdateController.Update();

        // Each nearer avatar replaces the first one that is farther away.
        Assert.Equal([false, false, true, true, true, true, true, true], figures.Select(figure => figure.SkinnedMesh[0].Enabled));
        // Invisible avatars don't change.
        Assert.Equal([true, true, false, false, false, true, false, false], figures.Select(figure => figure.Mesh[0].Enabled));

        foreach (var figure in figures)
        {
            manager.RemoveoptimizationData(figure);
            // Switched on by hand after the removal, so the next update would reveal a manager
            // that still holds the figure.
            figure.Mesh[0].Enabled = true;
            figure.Mesh[0].Object.Destroy();
        }
        UpdateController.Update();
        Assert.All(figures, figure => Assert.True(figure.Mesh[0].Enabled));
        Loop.Frame(0);
    }

    static SkinnedMeshOptimizeManager.SkinnedMeshOptimizationData Figure(int distance)
    {
        var figure = SceneObject.Create("Figure");
        figure.Transform.Position = new(0, 0, distance);
        var (moving, stiff) = (figure.Add(new SkinnedRenderer { VisibleFrame = Time.Frame }), figure.Add(new MeshRenderer()));
        return new([moving], [stiff]);
    }
}
