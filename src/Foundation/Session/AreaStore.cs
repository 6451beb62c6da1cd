using System.Runtime.CompilerServices;

namespace Pavuro.Foundation;

/// <summary>Keeps things for the areas, one of each class, as long as it lasts itself: a session or a player.</summary>
public abstract class AreaStore
{
    [OutlivesSessions("Numbers classes.")]
    static int classes;

    object?[] things = new object?[32];

    /// <summary>Made when it is first asked for.</summary>
    public T Get<T>() where T : class, new() => Find<T>() ?? Set(new T());

    /// <summary>Null before somebody has put it here.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public T? Find<T>() where T : class => Place<T>.Index < things.Length ? Unsafe.As<T?>(things[Place<T>.Index]) : null;

    /// <summary>What somebody must have put here by now.</summary>
    public T Require<T>() where T : class =>
        Find<T>() ?? throw new InvalidOperationException($"{GetType().Name} has no {typeof(T).Name} yet.");

    public T Set<T>(T thing) where T : class?
    {
        if (Place<T>.Index >= things.Length)
            Array.Resize(ref things, 2 * classes);
        things[Place<T>.Index] = thing;
        return thing;
    }

    /// <summary>The end of those that have something to give back. They still find the others.</summary>
    protected void EndThings()
    {
        foreach (var thing in things.OfType<IDisposable>())
        {
            try
            {
                thing.Dispose();
            }
            catch (Exception exception)
            {
                Log.Exception(exception);
            }
        }
    }

    /// <summary>The same for all: much of this is asked for many times a frame.</summary>
    static class Place<T>
    {
        public static readonly int Index = Interlocked.Increment(ref classes) - 1;
    }
}
