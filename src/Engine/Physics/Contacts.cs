using System.Runtime.InteropServices;

namespace Pavuro.Engine;

/// <summary>
/// Detects overlaps after the movements of every fixed step. A pair needs at least one trigger, at least one <see cref="Body"/>, and layers
/// that may meet. Both sides are notified: the components on the collider's object and those on its body's object. If a collider is
/// disabled or destroyed, its overlaps end within that call.
/// </summary>
public static class Contacts
{
    sealed class Pair
    {
        internal Collider A = null!, B = null!;
        internal int Step;

        /// <summary>Whether each side was notified of the start. Only these sides are notified of the end.</summary>
        internal bool NotifiedA, NotifiedB;

        internal bool IsOver;
    }

    static readonly Action<Component, Collider>
        enter = (component, other) => component.OnTriggerEnter(other),
        stay = (component, other) => component.OnTriggerStay(other),
        exit = (component, other) => component.OnTriggerExit(other);

    static readonly Dictionary<(int, int), Pair> pairs = [];
    static readonly List<Collider> movers = [];
    static readonly List<Pair> now = [], ended = [], left = [];
    static readonly Stack<Pair> spare = new();
    static readonly int[] masks = Enumerable.Repeat(-1, 32).ToArray();
    static int step;

    /// <summary>Sets whether colliders on two layers detect each other. By default, all do.</summary>
    public static void SetLayersMeet(int layerA, int layerB, bool meet)
    {
        Set(layerA, layerB);
        Set(layerB, layerA);

        void Set(int layer, int other) => masks[layer] = meet ? masks[layer] | 1 << other : masks[layer] & ~(1 << other);
    }

    /// <summary>
    /// Finds the body of an active collider. Called when the collider's position in the world or in the tree has changed.
    /// </summary>
    internal static void Join(Collider collider)
    {
        collider.Body = FindBody(collider.Object);
        if (collider.Body is null == collider.MoverSlot < 0)
            return;
        if (collider.Body is null)
        {
            Forget(collider);
            return;
        }
        collider.MoverSlot = movers.Count;
        movers.Add(collider);
    }

    /// <summary>The same as <see cref="SceneObject.FindAbove"/>, but faster, because it runs for every object that has moved.</summary>
    static Body? FindBody(SceneObject? place)
    {
        for (; place is not null; place = place.Parent)
        {
            if (place.IsLive && !place.IsActive)
                continue;
            foreach (var component in place.components)
                if (component is Body { Enabled: true, IsDestroyed: false } body)
                    return body;
        }
        return null;
    }

    /// <summary>Removes a collider. Everything that it touched is notified before this returns.</summary>
    internal static void Leave(Collider collider)
    {
        Forget(collider);
        if (pairs.Count == 0)
            return;
        // Notified components may disable other colliders.
        int first = left.Count;
        foreach (var pair in pairs.Values)
            if (ReferenceEquals(pair.A, collider) || ReferenceEquals(pair.B, collider))
                left.Add(pair);
        for (int i = first, end = left.Count; i < end; i++)
            End(left[i]);
        if (first > 0)
            return;
        // A running step recycles its own pairs.
        if (now.Count + ended.Count == 0)
            foreach (var pair in left)
                if (pair.A is not null)
                    Recycle(pair);
        left.Clear();
    }

    static void Forget(Collider collider)
    {
        int slot = collider.MoverSlot;
        if (slot < 0)
            return;
        var last = movers[^1];
        movers[slot] = last;
        last.MoverSlot = slot;
        movers.RemoveAt(movers.Count - 1);
        collider.MoverSlot = -1;
    }

    internal static void Step()
    {
        Colliders.Refresh();
        step++;
        foreach (var mover in movers)
        {
            var visitor = new Finder(mover);
            Colliders.Near(mover.Bounds, ref visitor);
        }
        foreach (var pair in pairs.Values)
            (pair.Step == step ? now : ended).Add(pair);
        foreach (var pair in ended)
            End(pair);
        foreach (var pair in now)
        {
            // Any of these calls may end the pair.
            if (!pair.NotifiedA && !pair.IsOver)
            {
                pair.NotifiedA = true;
                Notify(pair, pair.A, pair.B, enter);
            }
            if (!pair.NotifiedB && !pair.IsOver)
            {
                pair.NotifiedB = true;
                Notify(pair, pair.B, pair.A, enter);
            }
            Notify(pair, pair.A, pair.B, stay);
            Notify(pair, pair.B, pair.A, stay);
        }
        foreach (var pair in ended)
            Recycle(pair);
        foreach (var pair in now)
            if (pair.IsOver)
                Recycle(pair);
        ended.Clear();
        now.Clear();
    }

    static void End(Pair pair)
    {
        if (pair.IsOver)
            return;
        pair.IsOver = true;
        pairs.Remove((pair.A.Id, pair.B.Id));
        if (pair.NotifiedA)
            Notify(pair, pair.A, pair.B, exit);
        if (pair.NotifiedB)
            Notify(pair, pair.B, pair.A, exit);
    }

    static void Recycle(Pair pair)
    {
        pair.A = pair.B = null!;
        spare.Push(pair);
    }

    static void Notify(Pair pair, Collider side, Collider other, Action<Component, Collider> call)
    {
        var body = side.Body;
        Notify(pair, side.Object, other, call);
        if (body is not null && !ReferenceEquals(body.Object, side.Object))
            Notify(pair, body.Object, other, call);
    }

    static void Notify(Pair pair, SceneObject listener, Collider other, Action<Component, Collider> call)
    {
        bool isExit = ReferenceEquals(call, exit);
        for (int i = 0; i < listener.components.Count && (isExit || !pair.IsOver); i++)
        {
            var component = listener.components[i];
            // Notify a side of the end even while it is being disabled.
            if (!component.running && !(isExit && component is { created: true, IsDestroyed: false, Enabled: true }))
                continue;
            try
            {
                call(component, other);
            }
            catch (Exception exception)
            {
                Log.Exception(exception, component);
            }
        }
    }

    readonly struct Finder(Collider mover) : BoxTree.IVisitor
    {
        public bool Visit(int item)
        {
            var other = Colliders.ByNumber(item);
            if (!other.IsTrigger && !mover.IsTrigger || ReferenceEquals(other, mover) || ReferenceEquals(other.Body, mover.Body))
                return true;
            if ((masks[mover.Object.Layer & 31] >> (other.Object.Layer & 31) & 1) == 0)
                return true;
            var (a, b) = mover.Id < other.Id ? (mover, other) : (other, mover);
            ref var pair = ref CollectionsMarshal.GetValueRefOrAddDefault(pairs, (a.Id, b.Id), out bool isKnown);
            if (isKnown && pair!.Step == step)
                return true;
            if (!mover.Touches(other))
            {
                if (!isKnown)
                    pairs.Remove((a.Id, b.Id));
                return true;
            }
            if (!isKnown)
            {
                pair = spare.TryPop(out var old) ? old : new();
                (pair.A, pair.B, pair.NotifiedA, pair.NotifiedB, pair.IsOver) = (a, b, false, false, false);
            }
            pair!.Step = step;
            return true;
        }
    }
}
