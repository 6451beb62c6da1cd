using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// Detects cells that several players change at the same time. The client that made the last change receives the previous one after it, and
/// would apply that. So it also receives its own change again. The conflict ends when a cell hasn't changed for a while.
/// </summary>
sealed class CellConflicts
{
    const int QuietMilliseconds = 30_000;

    // Fast builders need a fifth of this.
    const int MaxCells = 500_000;

    // The axes are separate, so that clients can't choose cells with the same hash code.
    readonly Dictionary<(int Prototype, short X, short Y, short Z), (int Actor, bool IsContested, int Time)> changes = [];
    int countAfterCleaning;

    /// <summary>Stores a player's changes, and returns those that the player has to receive again.</summary>
    public byte[] Note(int prototype, int actor, IReadOnlyList<CubeDelta> deltas, int time)
    {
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
    /// Marks a cell whose content was sent to a player who may just have changed it. The next player who changes it receives that change
    /// again.
    /// </summary>
    public void Contest(int prototype, IntVector cell, int time)
    {
        Clean(time);
        changes[KeyOf(prototype, cell)] = (0, true, time);
    }

    static (int, short, short, short) KeyOf(int prototype, IntVector cell) => (prototype, cell.X, cell.Y, cell.Z);

    static bool IsRecent(int before, int now) => unchecked((uint)(now - before)) < QuietMilliseconds;

    /// <summary>Removes old changes if there are many.</summary>
    void Clean(int time)
    {
        if (changes.Count <= 1000 + 2 * countAfterCleaning)
            return;
        foreach (var (key, change) in changes)
            if (!IsRecent(change.Time, time))
                changes.Remove(key);
        if (changes.Count > MaxCells)
            changes.Clear();
        countAfterCleaning = changes.Count;
    }
}
