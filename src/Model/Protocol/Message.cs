using System.Reflection;

namespace Pavuro.Model;

/// <summary>
/// A request from a client to the game server. All messages are records that both sides share, with attributes for the message code and the
/// key of each value. Values are sent in the order of declaration. Null values are omitted, and unreadable optional values are read as
/// null. Any other missing or mistyped value invalidates the message. Frequent messages are record structs, which produce no garbage.
/// </summary>
public interface IOperation;

/// <summary>An operation with a response. Rejections only contain the values that the response declares.</summary>
public interface IAnsweredOperation : IOperation;

/// <summary>An operation whose response contains values.</summary>
public interface IOperation<TAnswer> : IAnsweredOperation;

/// <summary>A message that the game server sends on its own.</summary>
public interface IEvent;

/// <summary>
/// The unique code of a message. Operations and events have separate codes. Codes that are used for logs, statistics or joining have names
/// in <see cref="QBOperationCodes"/> or <see cref="QBEventCodes"/>.
/// </summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Struct)]
public abstract class CodeAttribute(byte code) : Attribute
{
    public byte Code { get; } = code;

    /// <summary>
    /// Whether the message is an extension of the standard protocol. Extensions are only sent to clients and servers that know them.
    /// </summary>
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

    /// <summary>Whether only the response is an extension. Clients can't wait for it on other servers.</summary>
    public bool ExtensionResponse { get; init; }
}

public sealed class EventAttribute(byte code) : CodeAttribute(code)
{
    public EventAttribute(QBEventCodes code) : this((byte)code)
    {
    }
}

/// <summary>The key of a value. Vectors use three consecutive keys, and rotations four.</summary>
[AttributeUsage(AttributeTargets.Parameter | AttributeTargets.Property)]
public class KeyAttribute(byte key) : Attribute
{
    public byte Key { get; } = key;

    /// <summary>Whether the value is an extension of the standard protocol. It must be nullable, because others omit it.</summary>
    public bool Extension { get; init; }
}

/// <summary>A value with a custom encoding in a few bytes.</summary>
public interface IPacked<T>
{
    /// <exception cref="ParameterException">The bytes aren't a valid value.</exception>
    static abstract T Read(ReadOnlySpan<byte> bytes);

    /// <summary>Returns the number of written bytes.</summary>
    int Write(Span<byte> bytes);
}

/// <summary>The key of a value that is sent as JSON.</summary>
public sealed class JsonKeyAttribute(byte key) : KeyAttribute(key);
