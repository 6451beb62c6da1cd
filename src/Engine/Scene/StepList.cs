namespace Pavuro.Engine;

/// <summary>
/// Components in the order in which they were enabled. Removal leaves a hole, so a running pass isn't disturbed;
/// what is added during a pass waits for the next one.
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

    /// <summary>The running pass ends with the component that is at it.</summary>
    internal void Stop() => end = 0;

    internal void Run(Action<Component> step)
    {
        end = count;
        for (int i = 0; i < end;)
        {
            // One guard around the whole run costs nothing per component; after an exception the pass goes on with the next.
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

    /// <summary>Closes the holes between passes; tells each component that moved its new slot.</summary>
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
