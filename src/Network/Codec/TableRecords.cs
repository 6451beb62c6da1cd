using Pavuro.Model;

namespace Pavuro.Network;

/// <summary>Tables whose keys depend on what they are about hold records, too: declared like messages, as those of notices.</summary>
public static class TableRecords
{
    [ThreadStatic]
    static MessageWriter? writer;

    extension(ParameterTable table)
    {
        /// <summary>Reads the record that stands in the table; what else is there is passed over.</summary>
        /// <exception cref="ParameterException">A value is missing, or has another type.</exception>
        public T Read<T>() where T : notnull => new MessageBody((writer ??= new()).Body(table)).Read<T>();

        /// <summary>A table with the values of a record.</summary>
        public static ParameterTable From<T>(T record) where T : notnull => MessageCodec<T>.ToTable(record);
    }
}
