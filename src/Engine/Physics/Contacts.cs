using System.Runtime.InteropServices;

namespace Pavuro.Engine;

/// <summary>
/// Who overlaps whom, asked after the movements of every fixed step. A pair needs a trigger on one side, a <see cref="Body"/> on
/// one side, and layers that may meet. Both sides hear of it: the components beside the collider and those beside its body.
/// A collider that is switched off or destroyed leaves inside that call.
/// </summary>
public static class Contacts
{
    sealed class Pair
    {
        internal Collider A = null!, B = null!;
        internal int Step;

        /// <summary>Which sides have heard of the start, so that just these hear of the end.</summary>
        internal bool ToldA, ToldB;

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

    /// <summary>Whether colliders of two layers notice each other; all do until told otherwise.</summary>
    public static void SetLayersMeet(int layerA, int layerB, bool meet)
    {
        Set(layerA, layerB);
        Set(layerB, layerA);

        void Set(int layer, int other) => masks[layer] = meet ? masks[layer] | 1 << other : masks[layer] & ~(1 << other);
    }

    /// <summary>Looks up whom an active collider belongs to; called when its place in the world or in the tree has changed.</summary>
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

    /// <summary>As <see cref="SceneObject.FindAbove"/> does, but quicker: it is asked for whatever has moved.</summary>
    static Body? FindBody(SceneObject? place)
    {
        for (; place is not null; place = place.Parent)
        {
            if (place.IsLive && !place.IsActive)
                continue;
            foreach (var component in place.components)
                if (component is Body { Enabled: true, IsGone: false } body)
                    return body;
        }
        return null;
    }

    /// <summary>A collider stops taking part: everybody it touched hears so before this returns.</summary>
    internal static void Leave(Collider collider)
    {
        Forget(collider);
        if (pairs.Count == 0)
            return;
        // Whoever is told may switch off others.
        int first = left.Count;
        foreach (var pair in pairs.Values)
            if (ReferenceEquals(pair.A, collider) || ReferenceEquals(pair.B, collider))
                left.Add(pair);
        for (int i = first, end = left.Count; i < end; i++)
            End(left[i]);
        if (first > 0)
            return;
        // A step that is under way looks after its own.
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
            if (!pair.ToldA && !pair.IsOver)
            {
                pair.ToldA = true;
                Tell(pair, pair.A, pair.B, enter);
            }
            if (!pair.ToldB && !pair.IsOver)
            {
                pair.ToldB = true;
                Tell(pair, pair.B, pair.A, enter);
            }
            Tell(pair, pair.A, pair.B, stay);
            Tell(pair, pair.B, pair.A, stay);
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
        if (pair.ToldA)
            Tell(pair, pair.A, pair.B, exit);
        if (pair.ToldB)
            Tell(pair, pair.B, pair.A, exit);
    }

    static void Recycle(Pair pair)
    {
        pair.A = pair.B = null!;
        spare.Push(pair);
    }

    static void Tell(Pair pair, Collider side, Collider other, Action<Component, Collider> call)
    {
        var body = side.Body;
        Tell(pair, side.Object, other, call);
        if (body is not null && !ReferenceEquals(body.Object, side.Object))
            Tell(pair, body.Object, other, call);
    }

    static void Tell(Pair pair, SceneObject listener, Collider other, Action<Component, Collider> call)
    {
        bool isExit = ReferenceEquals(call, exit);
        for (int i = 0; i < listener.components.Count && (isExit || !pair.IsOver); i++)
        {
            var component = listener.components[i];
            // The end is told to a side that is just being switched off, too.
            if (!component.running && !(isExit && component is { created: true, IsGone: false, Enabled: true }))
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
                (pair.A, pair.B, pair.ToldA, pair.ToldB, pair.IsOver) = (a, b, false, false, false);
            }
            pair!.Step = step;
            return true;
        }
    }
}
