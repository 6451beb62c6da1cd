/*
 * Follows a cell cursor through placing, fading in, turning back halfway and being forced visible,
 * by reading its position and the alpha of its renderer.
 */
using Pavuro.Client.Items;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Items;

public sealed class CellCursorTest : IDisposable
{
    public void Dispose() => Scenes.Clear();

    [Fact]
    public void CellCursor_FadeReversedHalfway_TakesHalfTheTime()
    {
        var model = SceneObject.Create("Model");
        (model.Transform.Position, model.Transform.LocalScale) = (new(5, 0, 0), new(2));
        var cursor = new SceneObject("Cursor")
        {
            Components = { new GUICellCursor { Material = new("UnlitFade") { Color = new(1, 1, 1, 0.8f) }, LineMesh = true,
                LineWidth = 0.1f, FadeInTime = 0.4f, FadeOutTime = 0.4f } },
        }.Copy().Get<GUICellCursor>()!;
        cursor.SetCursorCube(new IntVector(1, 2, 3), model);
        // The cell is scaled and moved with the model: (1, 2, 3) * 2 + (5, 0, 0).
        Assert.Equal(new(7, 4, 6), cursor.Transform.Position);
        Assert.False(Look().Enabled);

        cursor.FadeState = FadeState.FadeIn;
        Pass();
        // Four frames of 0.05 s are half of FadeInTime, so alpha is half of 0.8. Fading out from
        // there takes the same 0.2 s.
        Assert.Equal(0.4f, Look().SharedMaterial!.Color.A, 3);
        cursor.FadeState = FadeState.FadeOut;
        Pass();
        Assert.False(Look().Enabled);
        cursor.FadeOverride = FadeOverride.FadeAllIn;
        // The override shows the full alpha at once, without a frame.
        Assert.Equal((true, 0.8f), (Look().Enabled, Look().SharedMaterial!.Color.A));

        MeshRenderer Look() => cursor.Get<MeshRenderer>()!;

        static void Pass()
        {
            for (int i = 0; i < 4; i++)
                Loop.Frame(0.05f);
        }
    }
}
