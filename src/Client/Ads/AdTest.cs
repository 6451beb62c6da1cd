/*
 * Lets a tester create a MobileAds with HouseAds, request ads from it and drop it again, with each
 * step logged to Output.
 */
namespace Pavuro.Client.Ads;

/// <summary>Tests a mobile ad network without a game, and shows its latest responses.</summary>
public sealed class AdTest : Component
{
    const int MaxLines = 3;

    readonly Queue<string> lines = [];
    MobileAds? ads;

    public required Text Output { get; set; }

    public void Initialize()
    {
        ads = new(new HouseAds());
        AddLine("Initialized");
    }

    public void Forget()
    {
        ads = null;
        AddLine("Not initialized");
    }

    public void Request(bool rewarded)
    {
        // Before Initialize or after Forget, ads is null, which also ends in "Not ready".
        if (ads?.IsReady(rewarded) == true)
            ads.Show(rewarded, result => AddLine($"{(rewarded ? "Rewarded" : "Between")}: {result}"));
        else
            AddLine("Not ready");
    }

    void AddLine(string line)
    {
        // A fourth line pushes out the oldest.
        if (lines.Count == MaxLines)
            lines.Dequeue();
        lines.Enqueue(line);
        Output.Value = string.Join('\n', lines);
    }
}
