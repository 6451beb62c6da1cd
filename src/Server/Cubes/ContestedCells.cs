using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// Cells that several players change at the same time. Whoever made the last change hears of the one before it after his own, and would
/// keep that; so he is told his own as well. A cell that has been left alone for a while is everybody's again.
/// </summary>
sealed class ContestedCells
{
    const int QuietMilliseconds = 30_000;

    // Builders in a hurry need a fifth of it.
    const int Most = 500_000;

    // Each axis for itself: so nobody can choose cells that all fall into one place of the table.
    readonly Dictionary<(int Prototype, short X, short Y, short Z), (int Actor, bool IsContested, int Time)> changes = [];
    int countAfterCleaning;

    /// <summary>Hands back those of a player's changes that he has to hear again.</summary>
    public byte[] Note(int prototype, int actor, IReadOnlyList<CubeDelta> deltas, int time)
    {
        if (changes.Count > 1000 + 2 * countAfterCleaning)
            Clean(time);
        var again = new BytePacker();
        foreach (var delta in deltas)
        {
            var key = KeyOf(prototype, delta.Position);
            bool isContested = changes.TryGetValue(key, out var last) && IsRecent(last.Time, time)
                && (last.IsContested || last.Actor != actor);
            changes[key] = (actor, isContested, time);
            if (isContested)
                again.Write(delta.ToBytes());
        }
        return again.ToArray();
    }

    /// <summary>
    /// Somebody was told what is in a cell while he may just have changed it: whoever changes it next has to hear his own again.
    /// </summary>
    public void Contest(int prototype, IntVector cell, int time) => changes[KeyOf(prototype, cell)] = (0, true, time);

    static (int, short, short, short) KeyOf(int prototype, IntVector cell) => (prototype, cell.X, cell.Y, cell.Z);

    static bool IsRecent(int before, int now) => unchecked((uint)(now - before)) < QuietMilliseconds;

    void Clean(int time)
    {
        foreach (var (key, change) in changes)
            if (!IsRecent(change.Time, time))
                changes.Remove(key);
        if (changes.Count > Most)
            changes.Clear();
        countAfterCleaning = changes.Count;
    }
}
