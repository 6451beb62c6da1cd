using System.Runtime.CompilerServices;

namespace Pavuro.Foundation;

/// <summary>Stores one object of each class for the client's modules, for the lifetime of a session or player.</summary>
public abstract class ModuleStore
{
    [OutlivesSessions("Assigns an index to each class.")]
    static int classes;

    object?[] things = new object?[32];

    /// <summary>Creates the object on first use.</summary>
    public T Get<T>() where T : class, new() => Find<T>() ?? Set(new T());

    /// <summary>Returns null if nothing has been set yet.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public T? Find<T>() where T : class => Place<T>.Index < things.Length ? Unsafe.As<T?>(things[Place<T>.Index]) : null;

    /// <summary>Throws if nothing has been set yet.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public T Require<T>() where T : class => Find<T>() ?? throw Lacks(typeof(T));

    public T Set<T>(T thing) where T : class?
    {
        if (Place<T>.Index >= things.Length)
            Array.Resize(ref things, 2 * classes);
        things[Place<T>.Index] = thing;
        return thing;
    }

    InvalidOperationException Lacks(Type type) => new($"{GetType().Name} has no {type.Name} yet.");

    /// <summary>Disposes all disposable objects. Until then, they can still find each other.</summary>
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

    /// <summary>Each class has the same index in all stores, because lookups happen many times per frame.</summary>
    static class Place<T>
    {
        public static readonly int Index = Interlocked.Increment(ref classes) - 1;
    }
}
