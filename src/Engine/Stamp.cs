/*
 * Measures time in milliseconds since the process started. Steps that take more than 3 ms are
 * appended to one shared string, while marks go straight to the console.
 */
using System.Diagnostics;
namespace Pavuro.Engine;
public static class Stamp
{
    static readonly double offset = (DateTime.Now - Process.GetCurrentProcess().StartTime).TotalMilliseconds;
    static readonly long begun = Stopwatch.GetTimestamp();
    public static double Now => offset + Stopwatch.GetElapsedTime(begun).TotalMilliseconds;
    /// <summary>
    /// True restricts the figure to the calling thread, so compilation on other threads isn't
    /// counted.
    /// </summary>
    public static double Jit => System.Runtime.JitInfo.GetCompilationTime(true).TotalMilliseconds;
    public static string Costs = "";
    public static T Time<T>(string what, Func<T> f) { double a = Now; var r = f(); if (Now - a > 3) Costs += $"[{what} {Now-a:0}] "; return r; }
    public static void Since(double a, string what) { if (Now - a > 3) Costs += $"[{what} {Now-a:0}] "; }
    public static void Mark(string what) => Console.WriteLine($"@{Now:0} (jit {Jit:0}) {what}");
}
