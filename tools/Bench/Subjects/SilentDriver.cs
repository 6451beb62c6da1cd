/*
 * Stands in for OpenGL by giving the engine a function pointer for each name that it looks up.
 * Functions whose results the engine reads get their own answer, and the others share one that
 * returns 1. The table of uniforms feeds both Answer and NameUniform, so the reported count,
 * lengths and names agree.
 */
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Pavuro.Engine;

namespace Pavuro.Bench;

/// <summary>
/// A graphics driver that reports success without doing anything, so that only the engine's own work is measured. Each shader program
/// reports one texture and two values, like most real ones.
/// </summary>
static unsafe class SilentDriver
{
    const uint ActiveUniforms = 0x8B86, LongestName = 0x8B87, Vector = 0x8B52, Sampler = 0x8B5E;
    const nint FramebufferComplete = 0x8CD5;

    /// <summary>
    /// Each name includes its closing zero byte. The order matters, because NameUniform reports
    /// index 0 as the texture.
    /// </summary>
    static readonly byte[][] uniforms = [[.. "_MainTex\0"u8], [.. "_MainTex_ST\0"u8], [.. "_Color\0"u8]];
    static readonly nint itsName = Marshal.StringToCoTaskMemUTF8("Silence");
    static uint newest;

    internal static GraphicsDevice Start()
    {
        // Nothing can replace functions with other parameters, because in the cdecl convention the
        // caller cleans up the stack. The name glGenerateMipmap also starts with glGen, but it
        // takes no array of ids that Create could fill.
        GraphicsDevice.Start(name => name switch
        {
            "glGetProgramiv" or "glGetShaderiv" => (nint)(delegate* unmanaged[Cdecl]<uint, uint, int*, void>)&Answer,
            "glGetActiveUniform" => (nint)(delegate* unmanaged[Cdecl]<uint, uint, uint, uint*, int*, uint*, byte*, void>)&NameUniform,
            "glGetString" => (nint)(delegate* unmanaged[Cdecl]<nint>)&NameItself,
            "glCheckFramebufferStatus" => (nint)(delegate* unmanaged[Cdecl]<nint>)&Complete,
            _ when name.StartsWith("glGen", StringComparison.Ordinal) && name != "glGenerateMipmap" =>
                (nint)(delegate* unmanaged[Cdecl]<int, uint*, void>)&Create,
            _ => (nint)(delegate* unmanaged[Cdecl]<nint>)&Nothing,
        });
        return GraphicsDevice.Current!;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static nint Nothing() => 1;

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static nint NameItself() => itsName;

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static nint Complete() => FramebufferComplete;

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Create(int count, uint* ids)
    {
        // Ids start at 1, because 0 means no object in OpenGL.
        for (int i = 0; i < count; i++)
            ids[i] = ++newest;
    }

    /// <summary>
    /// The longest name counts its zero byte, here 12 for _MainTex_ST. Other questions, such as
    /// whether a shader was compiled, get 1 for yes.
    /// </summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Answer(uint thing, uint question, int* answer) => *answer = question switch
    {
        ActiveUniforms => uniforms.Length,
        LongestName => uniforms.Max(name => name.Length),
        _ => 1,
    };

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void NameUniform(uint program, uint index, uint room, uint* length, int* size, uint* type, byte* name)
    {
        // The copy includes the zero byte and throws if the room is too small, while the reported
        // length leaves that byte out.
        byte[] text = uniforms[index];
        text.AsSpan().CopyTo(new(name, (int)room));
        (*length, *size, *type) = ((uint)text.Length - 1, 1, index == 0 ? Sampler : Vector);
    }
}
