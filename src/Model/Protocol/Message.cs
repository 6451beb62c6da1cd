using System.Reflection;

namespace Pavuro.Model;

/// <summary>
/// What a client asks of the game server. Every message is a record that both ends use: its code stands over it, and the key of each
/// value before that. Values travel in the order of the declaration. One that may be null is left out when it is, and is null when it
/// can't be read; whatever else is missing, or of another type, makes the message unreadable. What comes many times a second is a
/// record struct, which leaves nothing to collect.
/// </summary>
public interface IOperation;

/// <summary>An operation that the client awaits an answer to. A refusal tells no more of it than what the answer has a place for.</summary>
public interface IAnsweredOperation : IOperation;

/// <summary>An operation whose answer tells something.</summary>
public interface IOperation<TAnswer> : IAnsweredOperation;

/// <summary>What the game server tells its clients unasked.</summary>
public interface IEvent;

/// <summary>
/// The code of a message: a number that no other has. Those of operations and of events have nothing to do with each other. What logs,
/// statistics or the way into the world speak of has a name, too, in <see cref="QBOperationCodes"/> or <see cref="QBEventCodes"/>.
/// </summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Struct)]
public abstract class CodeAttribute(byte code) : Attribute
{
    public byte Code { get; } = code;

    /// <summary>Whether the message is an extension of the standard protocol: only sent to clients and servers that know it.</summary>
    public bool Extension { get; init; }
}

public static class MessageCode<T>
{
    public static byte Value => Attribute.Code;

    public static bool IsExtension => Attribute.Extension;

    public static bool HasExtensionResponse => Attribute is OperationAttribute { ExtensionResponse: true };

    static CodeAttribute Attribute { get; } = typeof(T).GetCustomAttribute<CodeAttribute>()!;
}

public sealed class OperationAttribute(byte code) : CodeAttribute(code)
{
    public OperationAttribute(QBOperationCodes code) : this((byte)code)
    {
    }

    /// <summary>Whether only the response is an extension: clients can't wait for it on other servers.</summary>
    public bool ExtensionResponse { get; init; }
}

public sealed class EventAttribute(byte code) : CodeAttribute(code)
{
    public EventAttribute(QBEventCodes code) : this((byte)code)
    {
    }
}

/// <summary>The key under which a value travels. A vector takes three keys from there on, a rotation four.</summary>
[AttributeUsage(AttributeTargets.Parameter | AttributeTargets.Property)]
public class KeyAttribute(byte key) : Attribute
{
    public byte Key { get; } = key;

    /// <summary>Whether the value is an extension of the standard protocol. It must be nullable, because others leave it out.</summary>
    public bool Extension { get; init; }
}

/// <summary>A value that travels as a few bytes of its own making.</summary>
public interface IPacked<T>
{
    /// <exception cref="ParameterException">They are no such value.</exception>
    static abstract T Read(ReadOnlySpan<byte> bytes);

    /// <summary>Returns how many there are.</summary>
    int Write(Span<byte> bytes);
}

/// <summary>The key of a value that travels as JSON text.</summary>
public sealed class JsonKeyAttribute(byte key) : KeyAttribute(key);
