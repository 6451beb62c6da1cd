using Pavuro.Content;
using Pavuro.Engine;

namespace Pavuro.Client.Tests.UI;

/// <summary>Windows and notices can also be looked at where nobody plays.</summary>
public sealed class ScreenShowTest : ScreenFixture
{
    [Fact]
    public void Every_window_and_every_notice_opens()
    {
        TestScenes.Register();
        Scenes.Load("Screens");
        Pass();
        var caption = Scenes.FindFirst<ScreenShow>()!.Caption;
        var seen = new HashSet<string>();
        while (seen.Add(caption.Value))
        {
            Pass();
            Press(Key.PageDown);
            Release(Key.PageDown);
            for (string shown = caption.Value; caption.Value == shown;)
                Pass(seconds: 0.1f);
        }
        Assert.Empty(TakeErrors());
        Assert.True(seen.Count > 40, string.Join('\n', seen));
    }
}
