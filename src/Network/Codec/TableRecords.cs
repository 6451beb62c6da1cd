using Pavuro.Model;

namespace Pavuro.Network;

/// <summary>Reads and writes records in tables whose keys depend on their content, such as notifications.</summary>
public static class TableRecords
{
    [ThreadStatic]
    static MessageWriter? writer;

    extension(ParameterTable table)
    {
        /// <summary>Reads a record from the table. Other keys are ignored.</summary>
        /// <exception cref="ParameterException">A value is missing or has the wrong type.</exception>
        public T Read<T>() where T : notnull => new MessageBody((writer ??= new()).Body(table)).Read<T>();

        /// <summary>Creates a table with the values of a record.</summary>
        public static ParameterTable From<T>(T record) where T : notnull => MessageCodec<T>.ToTable(record);
    }
}
