namespace Pavuro.Engine;

/// <summary>
/// Components in the order in which they were enabled. Removing one leaves a gap, so a running pass isn't disturbed. Components that are
/// added during a pass wait for the next one.
/// </summary>
sealed class StepList
{
    Component?[] items = new Component?[256];
    int count, holes, end;

    internal int Add(Component component)
    {
        if (count == items.Length)
            Array.Resize(ref items, count * 2);
        items[count] = component;
        return count++;
    }

    internal void Remove(int slot)
    {
        items[slot] = null;
        holes++;
    }

    /// <summary>Ends the running pass after the current component.</summary>
    internal void Stop() => end = 0;

    internal void Run(Action<Component> step)
    {
        end = count;
        for (int i = 0; i < end;)
        {
            // A single try block around the whole loop costs nothing per component. After an exception, the pass continues with the next
            // one.
            try
            {
                for (; i < end; i++)
                    if (items[i] is { } component)
                        step(component);
            }
            catch (Exception exception)
            {
                Log.Exception(exception, items[i]);
                i++;
            }
        }
    }

    /// <summary>Closes the gaps between passes, and notifies each moved component of its new slot.</summary>
    internal void Compact(Action<Component, int> moved)
    {
        if (holes <= 64 && holes <= count / 4)
            return;
        int target = 0;
        for (int i = 0; i < count; i++)
        {
            if (items[i] is not { } component)
                continue;
            items[target] = component;
            moved(component, target++);
        }
        Array.Clear(items, target, count - target);
        count = target;
        holes = 0;
    }
}
