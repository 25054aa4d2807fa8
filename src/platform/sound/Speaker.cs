using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Kestrum.Platform;

/// <summary>The machine's sound device; it asks the mixer for more whenever it runs short.</summary>
sealed unsafe class Speaker : IDisposable
{
    // The device knows no objects, only a function.
    static Mixer? heard;

    readonly AudioStream stream;

    Speaker(Mixer mixer)
    {
        // A fiftieth of a second: nobody notices the delay, and no machine runs short.
        Raylib.SetAudioStreamBufferSizeDefault(Mixer.Rate / 50);
        stream = Raylib.LoadAudioStream(Mixer.Rate, 32, 2);
        heard = mixer;
        mixer.HasSpeaker = true;
        Raylib.SetAudioStreamCallback(stream, &Fill);
        Raylib.PlayAudioStream(stream);
    }

    /// <summary>Null on a machine without sound, and where somebody else listens already.</summary>
    public static Speaker? Open(Mixer mixer)
    {
        if (mixer.HasSpeaker) return null;
        if (OperatingSystem.IsLinux()) QuietenAlsa();
        if (!Raylib.IsAudioDeviceReady()) Raylib.InitAudioDevice();
        return Raylib.IsAudioDeviceReady() ? new Speaker(mixer) : null;
    }

    public void Rest(bool rests)
    {
        if (rests) Raylib.PauseAudioStream(stream);
        else Raylib.ResumeAudioStream(stream);
    }

    public void Dispose()
    {
        Raylib.UnloadAudioStream(stream);
        if (heard != null) heard.HasSpeaker = false;
        heard = null;
        Raylib.CloseAudioDevice();
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Fill(void* target, uint frames)
    {
        var block = new Span<float>(target, (int)frames * 2);
        if (heard is { } mixer) mixer.Mix(block);
        else block.Clear();
    }

    /// <summary>Its library writes twenty lines about a device that is not there.</summary>
    static void QuietenAlsa()
    {
        if (NativeLibrary.TryLoad("libasound.so.2", out nint library) && NativeLibrary.TryGetExport(library, "snd_lib_error_set_handler", out nint set))
            ((delegate* unmanaged[Cdecl]<delegate* unmanaged[Cdecl]<byte*, int, byte*, int, byte*, void>, int>)set)(&Ignore);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Ignore(byte* file, int line, byte* function, int error, byte* message) { }
}
