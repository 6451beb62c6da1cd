using Pavuro.Client.Cameras;

namespace Pavuro.Client.Logic;

/// <summary>
/// Shows builders which objects are linked. A world can have 100,000 links, so only those near the builder have lines. Each frame checks
/// some of the others.
/// </summary>
/// <param name="endsOf">Returns null if one of the linked objects no longer exists.</param>
/// <param name="create">Creates a copy of the template for a link.</param>
sealed class LinkLines<T>(Func<IReadOnlyDictionary<int, T>> links, Func<T, (Vector3 Start, Vector3 End)?> endsOf,
    Func<T, LinkObjectBase> create) where T : class
{
    const int LooksPerFrame = 500, MaxLines = 1000;
    const float MaxDistance = 120;

    readonly Dictionary<int, LinkObjectBase> lines = [];
    readonly List<int> round = [], gone = [];
    float reach = MaxDistance;
    int next;

    public void Update()
    {
        var all = links();
        if (lines.Count == 0 && all.Count == 0 || !MainCameraManager.Instance.IsLogicRendered)
            return;
        var eye = Camera.Main!.Transform.Position;
        // If there are too many lines, only the nearest are shown.
        reach = Math.Min(MaxDistance, reach * (lines.Count >= MaxLines ? 0.95f : 1.01f));
        foreach (var (id, line) in lines)
        {
            if (all.TryGetValue(id, out var link) && endsOf(link) is { } ends && IsNear(ends, eye, 1.1f))
                line.UpdateLinkVisual(ends);
            else
                gone.Add(id);
        }
        foreach (int id in gone)
            if (lines.Remove(id, out var line))
                line.Object.Destroy();
        gone.Clear();
        Look(all, eye);
    }

    void Look(IReadOnlyDictionary<int, T> all, Vector3 eye)
    {
        if (next >= round.Count)
        {
            round.Clear();
            round.AddRange(all.Keys);
            next = 0;
        }
        for (int last = Math.Min(next + LooksPerFrame, round.Count); next < last; next++)
        {
            int id = round[next];
            if (lines.Count >= MaxLines || lines.ContainsKey(id) || !all.TryGetValue(id, out var link) || endsOf(link) is not { } ends
                || !IsNear(ends, eye, 1))
                continue;
            var line = create(link);
            line.LinkID = id;
            line.UpdateLinkVisual(ends);
            lines.Add(id, line);
        }
    }

    bool IsNear((Vector3 Start, Vector3 End) ends, Vector3 eye, float slack) =>
        Vector3.Distance((ends.Start + ends.End) / 2, eye) - Vector3.Distance(ends.Start, ends.End) / 2 < reach * slack;
}
