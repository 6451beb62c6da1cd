namespace Pavuro.Engine;

/// <summary>A kind of pointer event that components can handle.</summary>
public interface IPointerHandler<T> where T : class
{
    static abstract void Call(T handler, PointerEvent e);
}
