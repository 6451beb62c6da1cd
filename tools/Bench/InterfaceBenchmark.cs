using Pavuro.Engine;

namespace Pavuro.Bench;

/// <summary>A screen with a list of 500 widgets: the cost when all of them change, and when nothing does.</summary>
public sealed class InterfaceBenchmark : IBenchmark
{
    public IEnumerable<BenchmarkCase> Cases =>
    [
        BenchmarkCase.Milliseconds("ui.relayout_500_widgets_ms", () =>
        {
            var list = ShowList();
            return () =>
            {
                list.Rect.Width = list.Rect.Width > 800 ? 800 : 820;
                Interface.Rebuild();
            };
        }),
        BenchmarkCase.Milliseconds("ui.change_one_text_ms", () =>
        {
            var text = ShowList().Find("Score 50")!.Get<Text>()!;
            int score = 0;
            return () =>
            {
                text.Value = score++ % 2 == 0 ? "17" : "4711";
                Interface.Rebuild();
            };
        }),
        BenchmarkCase.Milliseconds("ui.redraw_500_widgets_ms", () =>
        {
            var list = ShowList();
            return () =>
            {
                list.Transform.LocalPosition += new System.Numerics.Vector3(0, list.Transform.LocalPosition.Y > 0 ? -1 : 1, 0);
                InterfacePainter.Build();
            };
        }),
        BenchmarkCase.Milliseconds("ui.quiet_frame_500_widgets_ms", () =>
        {
            ShowList();
            return () => Loop.Frame(0.001f);
        }),
        new("ui.quiet_frame_bytes", "bytes", () =>
        {
            ShowList();
            return () =>
            {
                const int Frames = 100;
                long before = GC.GetAllocatedBytesForCurrentThread();
                for (int i = 0; i < Frames; i++)
                    Loop.Frame(0.001f);
                return (GC.GetAllocatedBytesForCurrentThread() - before) / Frames;
            };
        }),
    ];

    static SceneObject ShowList()
    {
        Scenes.Clear();
        var list = new ScrollBox("List") { Anchor = Anchor.Top, Size = new(800, 1000) };
        // Each row has five widgets, including its texts.
        for (int i = 0; i < 100; i++)
        {
            list.Items.Add(new Row("Line")
            {
                Spacing = 8,
                Children = { new Label("Name") { Text = $"Player number {i}", FlexibleWidth = 1 },
                    new Label($"Score {i}") { Text = $"{i * 37}" }, new PushButton("Invite") { Text = "Invite" } },
            });
        }
        var shown = new Overlay("Screen") { Children = { list } }.Copy().Children[0];
        for (int i = 0; i < 3; i++)
            Loop.Frame(0.01f);
        return shown;
    }
}
