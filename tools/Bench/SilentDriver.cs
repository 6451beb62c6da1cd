using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Pavuro.Engine;

namespace Pavuro.Bench;

/// <summary>A graphics driver that agrees to everything and does nothing, so that only the engine's own work is measured.</summary>
static unsafe class SilentDriver
{
    internal static GraphicsDevice Start()
    {
        GraphicsDevice.Start(name => name switch
        {
            "glGetProgramiv" or "glGetShaderiv" => (nint)(delegate* unmanaged[Cdecl]<uint, uint, int*, void>)&AnswerOne,
            _ => (nint)(delegate* unmanaged[Cdecl]<nint>)&Nothing,
        });
        return GraphicsDevice.Current!;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static nint Nothing() => 1;

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void AnswerOne(uint thing, uint question, int* answer) => *answer = 1;
}
