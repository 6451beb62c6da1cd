/*
 * Loads the preview scene and steps through its entries with the page key until a caption repeats,
 * expecting no errors.
 */
using Pavuro.Content;
using Pavuro.Engine;

namespace Pavuro.Client.Tests.UI;

/// <summary>The preview scene shows windows and notifications without a running game.</summary>
public sealed class ScreenShowTest : ScreenFixture
{
    [Fact]
    public void ScreenPreview_AllWindowsAndNotifications_OpenWithoutErrors()
    {
        TestScenes.Register();
        Scenes.Load("Screens");
        Pass();
        var caption = Scenes.FindFirst<ScreenShow>()!.Caption;
        var seen = new HashSet<string>();
        // Add returns false for a caption already seen, which means the preview has come round to
        // its start.
        while (seen.Add(caption.Value))
        {
            Pass();
            Press(Key.PageDown);
            Release(Key.PageDown);
            // Waits in steps of 0.1 seconds until the caption changes.
            for (string shown = caption.Value; caption.Value == shown;)
                Pass(seconds: 0.1f);
        }
        Assert.Empty(TakeErrors());
        // A preview that repeats too early would pass without this minimum. The failure lists the
        // captions.
        Assert.True(seen.Count > 40, string.Join('\n', seen));
    }
}
