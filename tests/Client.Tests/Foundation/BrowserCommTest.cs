/*
 * Checks both directions of the traffic between the game and its web page: script calls going out
 * with escaped arguments, and answers and notices coming in. Outgoing calls are read from the log
 * lines that the base class collects, and that is where a test finds the callback id to answer
 * with. The culture and the browser opener outlive a test, so they are saved on construction and
 * restored in Dispose.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using Pavuro.Client.Session;
using Pavuro.Engine;

namespace Pavuro.Client.Tests.Foundation;

public sealed class BrowserCommTest : FoundationFixture
{
    readonly CultureInfo culture = CultureInfo.CurrentCulture;
    readonly Func<string, bool> opener = Browser.Opener;

    public override void Dispose()
    {
        CultureInfo.CurrentCulture = culture;
        Browser.Opener = opener;
        base.Dispose();
    }

    [Fact]
    public void ScriptValue_SpecialCharactersOrOtherCulture_IsEscaped()
    {
        // German writes 1.5 as "1,5", which a script would read as two arguments.
        CultureInfo.CurrentCulture = new("de-DE");
        (object? Value, string Script)[] cases =
        [
            (null, "null"), ("a \"b\" \\ c\r\n\u2028", "\"a \\\"b\\\" \\\\ c\\r\\n\""), (1.5f, "1.5"), (-3, "-3"), ((byte)7, "7"),
            (new[] { 1, 2 }, "new Array(1, 2)"), (true, "\"True\""), (5L, "\"5\""), ('"', "\"\\\"\""), ('\\', "\"\\\\\""),
        ];
        // Among the plain values, float, int and byte stay bare, while bool and long become quoted
        // strings. The line separator U+2028 is dropped instead of escaped.
        foreach (var (value, script) in cases)
            Assert.Equal(script, JSBridge.ObjectToJSString(value));
        Assert.Equal("f(1, \"x\");", JSBridge.BuildInvocationForArguments("f", 1, "x"));
    }

    [Fact]
    public void PageResponse_SeveralRequests_CallsTheMatchingCallback()
    {
        BrowserComm.EnableExternalCall = true;
        var page = SceneObject.Create("Page").Add<BrowserComm>();
        var answers = new List<(bool, string)>();
        int[] ids = [Ask(), Ask(), Ask()];
        Assert.Equal(ids[0] + 1, ids[1]);
        // The second request is answered first, so callbacks must be found by id and not by order.
        // An answer with an error counts as failed even if it also has data.
        page.ExternalCallback($$"""{"callbackId":{{ids[1]}},"data":"yes"}""");
        page.ExternalCallback($$"""{"callbackId":{{ids[0]}},"error":"no"}""");
        page.ExternalCallback($$"""{"callbackId":{{ids[2]}},"data":"yes","error":"both"}""");
        // The first answer used up this id, so a repeated one only logs a line and calls nothing.
        page.ExternalCallback($$"""{"callbackId":{{ids[1]}},"data":"again"}""");
        Assert.Equal([(true, "yes"), (false, "no"), (false, "both")], answers);
        Assert.Equal("No callback function with callbackId " + ids[1], Lines[^1].Text);

        page.GiveBrowserInfo("Explorer,120");
        // Text without a version is ignored, and the values from the line before stay.
        page.GiveBrowserInfo("nonsense");
        Assert.Equal(("Explorer", 120), (BrowserComm.BrowserName, BrowserComm.BrowserVersion));
        (int Gold, int Added) bought = default;
        page.OnGoldPurchasedFromWeb += (gold, added) => bought = (gold, added);
        page.UserGoldUpdate("""{"goldAmountDelta":50,"currentGold":170}""");
        Assert.Equal((170, 50), bought);
        // Outside of edit mode, there is nothing to take a screenshot of.
        page.CreatePlanetScreenshot("");

        int Ask()
        {
            BrowserComm.ToJavaScript.ExternalCall("ask", (isDone, text) => answers.Add((isDone, text)));
            // The call is the last log line but one. Its JSON argument is itself a script string,
            // hence the escaped quotes in the pattern.
            return int.Parse(Regex.Match(Lines[^2].Text, @"^VELIX_ask\(""\{\\""callbackId\\"":(\d+)\}""\);$").Groups[1].Value);
        }
    }

    [Theory]
    [InlineData("https://pavuro.test/login", true)]
    [InlineData("file:///etc/passwd", false)]
    [InlineData("/usr/bin/true", false)]
    [InlineData("", false)]
    public void BrowserRequest_VariousAddresses_OpensOnlyWebPages(string address, bool isOpened)
    {
        var opened = new List<string>();
        Browser.Opener = page =>
        {
            opened.Add(page);
            return true;
        };
        BrowserComm.ExecuteBrowserRequest(address);
        // The second request comes with requests turned off, so even a web address is opened once
        // and not twice.
        BrowserComm.EnableBrowserRequest = false;
        BrowserComm.ExecuteBrowserRequest(address);
        Assert.Equal(isOpened ? [address] : [], opened);
    }
}
