/*
 * Keeps a file of methods as a small assembly whose code loads one token per method, and merges
 * new methods into it. Add holds the file open exclusively while Read turns the stored tokens back
 * into methods and Write replaces the contents with the merged, sorted list. Write and Read depend
 * on the same instruction layout, so one can't change without the other. Before the bytes reach
 * the file, NameStaticOnes patches them in memory.
 */
using System.Buffers.Binary;
using System.Reflection;
using System.Reflection.Emit;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Reflection.PortableExecutable;

namespace Pavuro.MethodRecorder;

/// <summary>A list of methods in the compiler's format: a program that only refers to them.</summary>
static class MethodList
{
    /// <summary>The compiler starts here. It contains each list after the name of its assembly.</summary>
    const string Lists = "AssemblyDictionary";

    /// <summary>
    /// Read finds the stored list by the name in Methods, so renaming it makes existing files
    /// unreadable. The constant Assembly hides the reflection type of that name in this class,
    /// which is why Read spells out the namespace.
    /// </summary>
    const string Methods = "Methods", Assembly = "pavuro";

    /// <summary>Also removes methods that no longer exist. Several games may end at the same time.</summary>
    internal static void Add(string file, IEnumerable<MethodBase> methods)
    {
        // Stays open until the new list is written. Another process that ends meanwhile waits in
        // Open, then reads the result, so neither loses the other's methods.
        using var stream = Open(file);
        byte[] known = new byte[stream.Length];
        stream.ReadExactly(known);
        // The recorder's own methods are left out, as they ran only because of the recording.
        // Sorting by ordinal keeps the order independent of the order of compiling and of the
        // culture. ToArray finishes the lazy reading before the file is emptied, so an exception
        // up to here leaves the old list intact.
        var all = Read(known).Concat(methods.Where(method => method.Module.Assembly != typeof(MethodList).Assembly))
            .Where(IsKnownToGame)
            .DistinctBy(Describe).OrderBy(Describe, StringComparer.Ordinal).ToArray();
        // Truncating also moves the position back to 0, where Write begins.
        stream.SetLength(0);
        Write(stream, all);
        Console.Error.WriteLine($"{file} names {all.Length} methods.");

        // The key for both duplicates and order. The qualified name is null for types with open
        // type parameters, so their plain name stands in.
        static string Describe(MethodBase method) => $"{method.DeclaringType?.AssemblyQualifiedName ?? $"{method.DeclaringType}"} {method}";
    }

    /// <summary>The game is compiled without the program that plays scripts.</summary>
    static bool IsKnownToGame(MethodBase method) =>
        !Array.Exists([method.DeclaringType, .. method.IsGenericMethod ? method.GetGenericArguments() : []],
            static type => type?.AssemblyQualifiedName?.Contains("Pavuro.Stage,") == true);

    /// <summary>
    /// Creates the file if necessary, and waits while another process has it. If the file doesn't
    /// exist after the failure, as with a missing folder, waiting wouldn't help and the exception
    /// goes to the caller.
    /// </summary>
    static FileStream Open(string file)
    {
        while (true)
        {
            try
            {
                return new(file, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            catch (IOException) when (File.Exists(file))
            {
                Thread.Sleep(100);
            }
        }
    }

    static IEnumerable<MethodBase> Read(byte[] list)
    {
        // Open has just created the file, so there is no earlier list.
        if (list.Length == 0)
            yield break;
        var module = System.Reflection.Assembly.Load(list).ManifestModule;
        byte[] code = module.GetMethod(Methods)!.GetMethodBody()!.GetILAsByteArray()!;
        // Bytes per method: one for ldtoken, four for the token and one for pop. Two methods make
        // 13 bytes with the final ret; the loop reads at 0 and 6, and stops at 12 because no full
        // entry is left.
        const int Naming = 6;
        for (int at = 0; at + Naming <= code.Length; at += Naming)
        {
            MethodBase? method = null;
            try
            {
                method = module.ResolveMethod(BitConverter.ToInt32(code, at + 1));
            }
            catch (Exception)
            {
                // The method was renamed, or the runtime has another version.
            }
            if (method is not null)
                yield return method;
        }
    }

    static void Write(Stream stream, MethodBase[] methods)
    {
        var assembly = new PersistedAssemblyBuilder(new("late"), typeof(object).Assembly);
        var module = assembly.DefineDynamicModule("late");
        // Defined before the other method, which needs its token. It is also the first method in
        // the metadata, from which NameStaticOnes borrows the signature.
        var list = Define(module, Methods, code =>
        {
            foreach (var method in methods)
            {
                code.Emit(OpCodes.Ldtoken, method is ConstructorInfo constructor ? module.GetMethodMetadataToken(constructor)
                    : module.GetMethodMetadataToken((MethodInfo)method));
                code.Emit(OpCodes.Pop);
            }
        });
        Define(module, Lists, code =>
        {
            code.Emit(OpCodes.Ldstr, Assembly + ";");
            code.Emit(OpCodes.Ldtoken, list);
            code.Emit(OpCodes.Pop);
        });
        // Has to follow the last Define and precede Save, since it completes the global methods.
        module.CreateGlobalFunctions();
        using var file = new MemoryStream();
        assembly.Save(file);
        // The span covers the stream's own buffer, not a copy, so the patches are in what WriteTo
        // writes. The buffer can be longer than the content, hence the cut at Length.
        NameStaticOnes(file.GetBuffer().AsSpan(0, (int)file.Length));
        file.WriteTo(stream);
    }

    /// <summary>
    /// Fixes the signatures of static constructors. The metadata builder writes all constructors as instance constructors, so static ones
    /// wouldn't be found. Their signature is the same as that of the list methods.
    /// </summary>
    static unsafe void NameStaticOnes(Span<byte> file)
    {
        // The reader works on the raw pointer, so the bytes must stay pinned as long as it is in
        // use.
        fixed (byte* start = file)
        {
            using var program = new PEReader(start, file.Length);
            var reader = program.GetMetadataReader();
            int rows = program.PEHeaders.MetadataStartOffset + reader.GetTableMetadataOffset(TableIndex.MemberRef),
                size = reader.GetTableRowSize(TableIndex.MemberRef),
                signature = MetadataTokens.GetHeapOffset(reader.GetMethodDefinition(reader.MethodDefinitions.First()).Signature);
            // Offsets into the blob heap take two bytes in a row, or four once the heap exceeds
            // 65,535 bytes.
            bool isWide = reader.GetHeapSize(HeapIndex.Blob) > ushort.MaxValue;
            foreach (var reference in reader.MemberReferences)
            {
                if (!reader.StringComparer.Equals(reader.GetMemberReference(reference).Name, ".cctor"))
                    continue;
                // Row numbers start at 1, so row 3 begins two row sizes into the table. The
                // signature is the last column, which is why it is written at the end of the row.
                var row = file.Slice(rows + (MetadataTokens.GetRowNumber(reference) - 1) * size, size);
                if (isWide)
                    BinaryPrimitives.WriteInt32LittleEndian(row[^4..], signature);
                else
                    BinaryPrimitives.WriteUInt16LittleEndian(row[^2..], (ushort)signature);
            }
        }
    }

    /// <summary>
    /// Adds a public static method without parameters or result. The ret that ends it is the odd
    /// byte that Read leaves over.
    /// </summary>
    static MethodBuilder Define(ModuleBuilder module, string name, Action<ILGenerator> fill)
    {
        var method = module.DefineGlobalMethod(name, MethodAttributes.Public | MethodAttributes.Static, typeof(void), []);
        var code = method.GetILGenerator();
        fill(code);
        code.Emit(OpCodes.Ret);
        return method;
    }
}
