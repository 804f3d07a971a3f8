package android.hardware;

public class SensorManager {
    public static final float GRAVITY_EARTH = 9.80665f;
    public static final int SENSOR_DELAY_GAME = 1;

    public Sensor getDefaultSensor(int type) {
        return new Sensor();
    }

    public boolean registerListener(SensorEventListener told, Sensor sensor, int delay) {
        return true;
    }

    public void unregisterListener(SensorEventListener told) {
    }
}
